/*
 * Shows a text with the found terms in mark elements styled by look; the parts of highlightTerms
 * that hold no term stay plain strings.
 */
import { highlightTerms } from '#text/highlight.ts';
import styles from './highlighted-text.module.css';

interface HighlightedTextProps {
  text: string;
  /** Found in any letter case. */
  terms: string[];
  look?: 'bold' | 'accent' | 'danger';
}

export function HighlightedText({ text, terms, look = 'bold' }: HighlightedTextProps) {
  return highlightTerms(text, terms).map((part, index) =>
    part.term ? (
      <mark key={index} className={styles[look]}>
        {part.text}
      </mark>
    ) : (
      part.text
    ),
  );
}
