/*
 * Gives the gallery samples of the text components, each a small component under the label it is
 * shown by. Most of them pass fixed Vietnamese texts to one component and hold no state. The last
 * one keeps its HTML in state, so that what is typed can be seen as it is shown.
 */
import { useState } from 'react';
import type { Examples } from '#gallery/main.tsx';
import { TextArea } from '../fields/text-area';
import { Details } from './details';
import { HighlightedText } from './highlighted-text';
import { HtmlText } from './html-text';
import { LinkedText } from './linked-text';

export const examples: Examples['examples'] = {
  Highlighted: () => (
    <>
      <p>
        <HighlightedText text="Bé có 3 ngày chưa điểm danh" terms={['3 ngày']} />
      </p>
      <p>
        <HighlightedText text="Xác nhận bé Đi học 12/03" terms={['đi học']} look="accent" />
      </p>
    </>
  ),
  Details: () => <Details texts={['Bé Bông', 'Lớp Mầm 1']} />,
  'With links': () => <LinkedText text="Mời cô xem https://example.com/anh nhé" />,
  'Cut short': () => (
    <HtmlText
      html="Một thông báo <b>dài</b> của nhà trường về buổi họp phụ huynh đầu năm, gồm thời gian, địa điểm và nội dung, cùng nhiều chuyện khác nữa mà cô cần biết trước khi họp."
      lines={3}
    />
  ),
  'Text from outside': () => {
    // Each change of the field gives HtmlText a new html, which makes its effect run again and
    // replace what it showed.
    const [html, setHtml] = useState('<p>Họp <b>phụ huynh</b></p>');
    return (
      <>
        <TextArea label="HTML" value={html} onChange={setHtml} maxLength={1000} />
        <div data-shown>
          <HtmlText html={html} />
        </div>
      </>
    );
  },
};
