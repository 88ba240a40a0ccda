/*
 * Shows the writing components in the gallery without a server. Reply plays the caller of ReplyBox
 * and keeps text, photo and addressee in state, while Assisted builds a real WritingAssistant on a
 * Service whose fetch is replaced. Typing there takes the usual path through rest, check and
 * marks.
 */
import { action, observable } from 'mobx';
import { useState } from 'react';
import type { Examples } from '#gallery/main.tsx';
import { Service } from '#service/service.ts';
import photoFromServer from '../icons/illustrations/bg_update_version_v3.svg';
import type { Layers } from '../layers';
import type { Photo } from '../pictures/photo-address';
import { AssistedText } from './assistant/assisted-text';
import { WritingAssistant } from './assistant/writing-assistant';
import { ReplyBox } from './reply-box';

interface Reply {
  answering?: string;
  first?: string;
  firstPhoto?: Photo;
}

/**
 * The props only give the first values; from then on the state counts. The interface may share the
 * component's name because types and values have separate names in TypeScript.
 */
function Reply({ answering, first = '', firstPhoto }: Reply) {
  const [text, setText] = useState(first);
  const [photo, setPhoto] = useState(firstPhoto);
  const [about, setAbout] = useState(answering);
  const [sent, setSent] = useState('');
  return (
    <>
      <p>Đã gửi: {sent}</p>
      <ReplyBox
        text={text}
        onText={setText}
        photo={photo}
        onAddPhoto={() => setPhoto(photoFromServer)}
        onRemovePhoto={() => setPhoto(undefined)}
        answering={about}
        onCancel={() => setAbout(undefined)}
        onSend={() => {
          // The handler still sees the text and photo of its own render, so clearing them below
          // doesn't change what is shown as sent. "Dạ" with a photo gives "Dạ + 1 ảnh".
          setSent(text + (photo ? ' + 1 ảnh' : ''));
          setText('');
          setPhoto(undefined);
        }}
      />
    </>
  );
}

/** Finds "ngũ" and "vẻ" wrong. */
function Assisted({ layers }: { layers: Layers }) {
  // The function given to useState runs for the first render only, so the assistant, its text and
  // its marks outlast later ones.
  const [assistant] = useState(() => {
    const written = observable({ text: '' });
    const corrections = [
      { word: 'ngũ', correctWord: ['ngủ', 'ngữ'] },
      { word: 'vẻ', correctWord: ['vẽ', 'về'] },
    ];
    // Whatever is asked, the answer is the same list; the assistant passes over the words that the
    // checked text doesn't contain.
    const service = new Service({
      caller: { token: '', tenantId: undefined, renew: async () => false },
      // Encoded twice on purpose: the body is a JSON string that itself holds the list, a form
      // that the spelling reply is read from.
      fetch: async () => Response.json(JSON.stringify(corrections)),
    });
    return new WritingAssistant(
      { service, layers, session: { teacher: {} }, analytics: { log: () => {} } },
      { read: () => written.text, write: action((text) => Object.assign(written, { text })) },
    );
  });
  return <AssistedText assistant={assistant} placeholder="Bé ngũ ngon, tập vẻ..." />;
}

export const examples: Examples['examples'] = {
  'Text with the writing assistant': ({ layers }) => <Assisted layers={layers} />,
  'Reply box': () => <Reply />,
  'Reply box, full': () => (
    <Reply
      answering="Công Tằng Tôn Nữ Hoàng Ngọc Bảo Trân (mẹ bé Bông)"
      first="Dạ hôm nay con ăn hết suất, ngủ hơn một tiếng rưỡi, chiều uống thuốc đúng giờ mẹ dặn rồi ạ. Mẹ yên tâm nhé, cô sẽ để ý con thêm."
      firstPhoto={photoFromServer}
    />
  ),
};
