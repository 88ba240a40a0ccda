import { highlightTerms } from '#text/highlight.ts';
import styles from './highlighted-text.module.css';

interface HighlightedTextProps {
  text: string;
  /** Found in any letter case. */
  terms: string[];
  /** In the accent colour, where they would else be bold. */
  accent?: boolean;
}

export function HighlightedText({ text, terms, accent }: HighlightedTextProps) {
  return highlightTerms(text, terms).map((part, index) =>
    part.term ? (
      <mark key={index} className={accent ? styles.accent : styles.bold}>
        {part.text}
      </mark>
    ) : (
      part.text
    ),
  );
}
