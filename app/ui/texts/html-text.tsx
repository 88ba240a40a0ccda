import type { DOMPurify } from 'dompurify';
import { type CSSProperties, useLayoutEffect, useRef } from 'react';
import styles from './outside-text.module.css';

let purifier: DOMPurify | undefined;

/** What gives a text its emphasis, links and breaks. */
const kept = [
  'a b strong i em u span br hr',
  'h1 h2 h3 h4 h5 h6 p div center blockquote pre address',
  'article aside footer header main nav section figure figcaption',
  'ul ol li dl dt dd',
  'table caption thead tbody tfoot tr th td',
].flatMap((names) => names.split(' '));

/** Numbers, which would else be tested as addresses. */
const spans = ['colspan', 'rowspan'];

interface HtmlTextProps {
  /** As it came from the service. */
  html: string;
  /** How many lines of it show. */
  lines?: number;
}

/** Text from outside with its paragraphs, tables, emphasis and links, and nothing else that was in it. */
export function HtmlText({ html, lines }: HtmlTextProps) {
  const place = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    let isOver = false;
    const show = () => {
      if (!isOver) place.current?.replaceChildren(purifier ? clean(purifier, html) : words(html));
    };
    show();
    // Without a connection the words alone must do.
    if (!purifier) fetchPurifier().then(show, () => {});
    return () => {
      isOver = true;
    };
  }, [html]);

  return (
    <div
      ref={place}
      className={styles.html}
      style={lines ? ({ '--lines': lines } as CSSProperties) : undefined}
    />
  );
}

async function fetchPurifier() {
  purifier = (await import('dompurify')).default;
}

function clean(purify: DOMPurify, html: string): Node | string {
  const text = purify.sanitize(html, {
    ALLOWED_TAGS: kept,
    ALLOWED_ATTR: ['href', ...spans],
    ADD_URI_SAFE_ATTR: spans,
    ALLOW_ARIA_ATTR: false,
    ALLOW_DATA_ATTR: false,
    ALLOWED_URI_REGEXP: /^(https?|mailto|tel):/i,
    RETURN_DOM_FRAGMENT: true,
  });
  for (const link of text?.querySelectorAll('a') ?? []) {
    link.target = '_blank';
    link.rel = 'noreferrer';
  }
  return text ?? '';
}

/** A parsed document that is shown nowhere runs and fetches nothing. */
function words(html: string): string {
  const { body } = new DOMParser().parseFromString(html.replaceAll('<', ' <'), 'text/html');
  return body.textContent ?? '';
}
