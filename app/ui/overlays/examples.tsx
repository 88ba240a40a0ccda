/*
 * Shows the overlays in a gallery, where each entry of `examples` draws buttons that open them.
 * Those that resolve with an answer go through `Try`, which waits for it and prints it beside its
 * button. Toasts and the cover give no answer: their state lives in two objects of this module,
 * which the buttons change and the views observe.
 */
import { type ReactNode, useState } from 'react';
import type { Examples } from '#gallery/main.tsx';
import { Button } from '../basics/button';
import { Illustration } from '../icons/illustration';
import { chooseFromMenu } from './choose-from-menu';
import { chooseOption } from './choose-option';
import { confirm } from './confirm';
import { Cover, CoverView } from './cover';
import { openDialog } from './dialog';
import type { Option } from './option-list';
import { openSheet } from './sheet';
import { SheetForm } from './sheet-form';
import { type ToastKind, Toasts, ToastsView } from './toasts';

/**
 * Neighbours with the same `group` share a block, so the first three stand under one heading and
 * the last under another. The disabled one shows but can't be picked.
 */
const classes: Option<string>[] = [
  { value: 'all', label: 'Toàn trường', group: 'Lớp chính' },
  { value: 'a', label: 'Lớp Mầm 1', group: 'Lớp chính' },
  { value: 'b', label: 'Lớp Chồi 2', group: 'Lớp chính', disabled: true },
  { value: 'c', label: 'Lớp Vẽ', group: 'Lớp năng khiếu' },
];

/**
 * Without a `group` both stand in a single block that has no heading.
 */
const actions: Option<string>[] = [
  { value: 'edit', label: 'Sửa', icon: 'ic_edit_1' },
  { value: 'delete', label: 'Xóa', icon: 'ic_delete_1', description: 'Không thể lấy lại' },
];

/**
 * `onOpen` gets the button itself because a menu needs it as its anchor. `currentTarget` is read
 * before the `await` takes effect; React clears it once the handler has returned.
 */
function Try({ label, onOpen }: { label: string; onOpen: (button: Element) => Promise<unknown> }) {
  // Kept as text, since React draws nothing for true, false or undefined. An overlay left without
  // a choice thus prints 'undefined'.
  const [answer, setAnswer] = useState<ReactNode>();
  return (
    <p>
      <Button
        look="tint"
        onClick={async (event) => setAnswer(String(await onOpen(event.currentTarget)))}
      >
        {label}
      </Button>{' '}
      <output>{answer}</output>
    </p>
  );
}

/**
 * Made once for the module, so that the buttons and the view share one state and a redraw doesn't
 * lose it.
 */
const toasts = new Toasts();
const cover = new Cover();
const kinds: ToastKind[] = ['success', 'warning', 'error', 'info'];

export const examples: Examples['examples'] = {
  // "Actions" has no title, so `chooseOption` adds a close button below the options. In "Fields",
  // typing or a tap on 'Dạ vâng' counts as an entry, as both lie within `data-fields`; from then
  // on a tap beside the sheet or a swipe no longer closes it.
  Sheets: ({ layers }) => (
    <>
      <Try
        label="Choice"
        onOpen={() => chooseOption(layers, { title: 'Chọn lớp', options: classes, selected: 'a' })}
      />
      <Try label="Actions" onOpen={() => chooseOption(layers, { options: actions })} />
      <Try
        label="Stops"
        onOpen={() =>
          openSheet(layers, { title: 'Lượt thích', stops: [0.4, 0.95] }, () =>
            Array.from({ length: 40 }, (_, row) => <p key={String(row)}>Cô Lan {row}</p>),
          )
        }
      />
      <Try
        label="Fields"
        onOpen={() =>
          openSheet<string>(layers, { title: 'Phản hồi' }, (close) => (
            <SheetForm
              answers={
                <>
                  <Button
                    look="secondary"
                    onClick={() => confirm(layers, { title: 'Hủy phản hồi?' })}
                  >
                    Hủy
                  </Button>
                  <Button onClick={() => close('sent')}>Gửi</Button>
                </>
              }
            >
              <textarea aria-label="Nội dung" rows={8} />
              <input aria-label="Ghi chú" />
              <Button look="grey">Dạ vâng</Button>
            </SheetForm>
          ))
        }
      />
    </>
  ),
  // In "Must answer", `dismissible: false` makes the overlay's `leave` do nothing and `mayClose`
  // turns down other wishes to leave, so the way out is the button. It closes without a value.
  Dialogs: ({ layers }) => (
    <>
      <Try
        label="Confirm"
        onOpen={() =>
          confirm(layers, {
            picture: <Illustration name="ic_meteor" />,
            title: 'Đăng xuất',
            message: 'Bạn có chắc chắn muốn đăng xuất không?',
          })
        }
      />
      <Try
        label="Must answer"
        onOpen={() =>
          openDialog(
            layers,
            { title: 'Điều khoản sử dụng', dismissible: false, mayClose: () => false },
            (close) => <Button onClick={() => close()}>Đồng ý</Button>,
          )
        }
      />
    </>
  ),
  Menu: ({ layers }) => (
    <Try
      label="Menu"
      onOpen={(anchor) =>
        chooseFromMenu(layers, { anchor, label: 'Lớp', options: classes, selected: 'a' })
      }
    />
  ),
  // For 3000 ms after a toast has come, the other kinds are dropped and only 'error' replaces it.
  // The notice has its own state and timer, so it can stand beside a toast.
  Toasts: () => (
    <>
      {kinds.map((kind) => (
        <Button
          key={kind}
          look="tint"
          onClick={() => toasts.show(kind, 'Có lỗi xảy ra, vui lòng thử lại')}
        >
          {kind}
        </Button>
      ))}
      <Button
        look="tint"
        onClick={() =>
          toasts.showNetworkNotice('Cô vui lòng kiểm tra kết nối mạng và thử lại', () => {})
        }
      >
        notice
      </Button>
      <ToastsView toasts={toasts} />
    </>
  ),
  // `cover.show()` runs at the tap itself; `setTimeout` receives the function it returns, which
  // ends the cover 2000 ms later.
  Cover: () => (
    <>
      <Button look="tint" onClick={() => setTimeout(cover.show(), 2000)}>
        Cover
      </Button>
      <CoverView cover={cover} />
    </>
  ),
};
