import { useState } from 'react';
import type { Examples } from '#gallery/main.tsx';
import photoFromServer from '../icons/illustrations/bg_update_version_v3.svg';
import type { Layers } from '../layers';
import type { Photo } from '../pictures/photo-address';
import { ReplyBox } from './reply-box';

interface Reply {
  layers: Layers;
  answering?: string;
  first?: string;
  firstPhoto?: Photo;
}

/** Sending takes a second, and fails when the text says so. */
function Reply({ layers, answering, first = '', firstPhoto }: Reply) {
  const [text, setText] = useState(first);
  const [photo, setPhoto] = useState(firstPhoto);
  const [about, setAbout] = useState(answering);
  const [busy, setBusy] = useState(false);
  const [sent, setSent] = useState('');
  return (
    <>
      <p>Đã gửi: {sent}</p>
      <ReplyBox
        layers={layers}
        text={text}
        onText={setText}
        photo={photo}
        onPhoto={setPhoto}
        answering={about}
        onCancel={() => setAbout(undefined)}
        busy={busy}
        onSend={() => {
          setBusy(true);
          setTimeout(() => {
            setBusy(false);
            if (text.includes('lỗi')) return;
            setSent(text + (photo ? ' + 1 ảnh' : ''));
            setText('');
            setPhoto(undefined);
          }, 1000);
        }}
      />
    </>
  );
}

export const examples: Examples['examples'] = {
  'Reply box': ({ layers }) => <Reply layers={layers} />,
  'Reply box, full': ({ layers }) => (
    <Reply
      layers={layers}
      answering="Công Tằng Tôn Nữ Hoàng Ngọc Bảo Trân (mẹ bé Bông)"
      first="Dạ hôm nay con ăn hết suất, ngủ hơn một tiếng rưỡi, chiều uống thuốc đúng giờ mẹ dặn rồi ạ. Mẹ yên tâm nhé, cô sẽ để ý con thêm."
      firstPhoto={photoFromServer}
    />
  ),
};
