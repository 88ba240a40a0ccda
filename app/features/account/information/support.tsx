/*
 * Offers two ways to get help, drawn as large buttons: a live chat, which the host is asked to
 * open, and a page of common questions, which the device opens outside the app. The screen keeps
 * no state; its controller only ties the taps to those calls.
 */
import { defineScreen } from '#shell/screen.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import type { IconName } from '#ui/icons/icons.ts';
import styles from './support.module.css';

interface WayProps {
  icon: IconName;
  title: string;
  description: string;
  onClick: () => void;
}

/**
 * The whole block is one button, so a tap on the icon or the description counts as well as one on
 * the title.
 */
function Way({ icon, title, description, onClick }: WayProps) {
  return (
    <button type="button" className={styles.way} onClick={onClick}>
      <Icon name={icon} size={32} />
      <span>
        <b>{title}</b>
        {description}
      </span>
    </button>
  );
}

export const screen = defineScreen(
  ({ host, platform: { device, settings } }, _args, page) => ({
    close: () => page.close(),
    // The chat isn't a page of this app: the call hands over to the host, and this screen stays
    // open beneath.
    chat: () => host.call('ActionLiveChat', ''),
    showQuestions: () => device.openOutside(settings.links.questions),
  }),
  ({ controller }) => (
    <>
      <AppBar title={t('Hỗ trợ')} onBack={controller.close} line />
      <div className={styles.ways}>
        <Way
          icon="ic_support_live_chat"
          title={t('Hỗ trợ trực tuyến')}
          description={t('Chat trực tuyến với Nhân viên tư vấn TAVO để được hỗ trợ')}
          onClick={controller.chat}
        />
        <Way
          icon="ic_help_question"
          title={t('Câu hỏi thường gặp')}
          description={t(
            'Xem hướng dẫn lấy lại mật khẩu, đăng nhập, đăng ký, liên kết thông tin học sinh',
          )}
          onClick={controller.showQuestions}
        />
      </div>
    </>
  ),
);
