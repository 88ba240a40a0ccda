import { defineScreen } from '#shell/screen.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
// Inside the script, since there may be no connection when they are to show.
import connectionOn from '../../../ui/icons/illustrations/help_lost_connection.svg?inline';
import mobileDataOn from '../../../ui/icons/illustrations/help_lost_connection_2.svg?inline';
import dataSaverOff from '../../../ui/icons/illustrations/help_lost_connection_3.svg?inline';
import styles from './network-help.module.css';

/** What a teacher can do herself when the phone has no connection. */
export const screen = defineScreen(
  (_app, _args, page) => ({ close: () => page.close() }),
  ({ controller }) => (
    <>
      <AppBar title="Hướng dẫn" onBack={controller.close} line />
      <article className={styles.content}>
        <h2>
          Hướng dẫn giáo viên kiểm tra kết nối mạng để thao tác nhanh chóng trên Ovan Giáo viên
        </h2>
        <h2>1. Vấn đề</h2>
        <p>
          Giáo viên thao tác trên ứng dụng Ovan Giáo viên (Đăng tải video, ảnh, bài viết, nhận
          xét,…) mất nhiều thời gian, hay bị gián đoạn, chậm trễ.
        </p>
        <h2>2. Nguyên nhân</h2>
        <p>
          Tốc độ kết nối mạng Internet mà giáo viên đang sử dụng chậm, không ổn định hoặc đang bật
          nhầm chế độ mà cô không để ý.
        </p>
        <h2>3. Cách giải quyết</h2>
        <p>Cô vui lòng làm theo hướng dẫn sau để kiểm tra và khắc phục:</p>
        <ol>
          <li>Kiểm tra đã bật kết nối với mạng Wifi hoặc 4G/5G, đảm bảo cột sóng tín hiệu mạnh</li>
        </ol>
        <img src={connectionOn} alt="" />
        <p>
          Trường hợp kết nối mạng tốt, các ứng dụng khác vẫn sử dụng bình thường, cô kiểm tra tiếp
          như sau:
        </p>
        <ul>
          <li>
            Nếu sử dụng hệ điều hành iOS (iPhone):
            <ul>
              <li>Vào Cài đặt, tìm ứng dụng Ovan Giáo viên.</li>
              <li>Kiểm tra có đang tắt mục Dữ liệu di động, nếu có vui lòng bật lại.</li>
            </ul>
          </li>
        </ul>
        <img src={mobileDataOn} alt="" />
        <p>Nếu sử dụng hệ điều hành Android (Samsung, Oppo,…)</p>
        <ul>
          <li>Vào Cài đặt, chọn Kết nối</li>
          <li>Chọn Sử dụng dữ liệu</li>
          <li>Tắt mục Tiết kiệm dữ liệu</li>
        </ul>
        <img src={dataSaverOff} alt="" />
        <ol start={3}>
          <li>
            Trường hợp đã làm theo tất cả hướng dẫn mà vẫn lỗi khi thao tác, cô vui lòng liên hệ bộ
            phận kỹ thuật Tavo để được hỗ trợ
          </li>
        </ol>
      </article>
    </>
  ),
);
