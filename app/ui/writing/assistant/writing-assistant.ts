import { makeAutoObservable, observableRef } from 'mobx';
import type { Service } from '#service/service.ts';
import type { Session } from '#session/session.ts';
import { Loader } from '#state/loader.ts';
import { findKeywords, type TextRange } from '#text/highlight.ts';
import type { Layers } from '../../layers';
import { checkSpelling, postSpellcheck, type SpellCheckLog, type TextCorrection } from './spelling';

/** What it needs of the app. */
interface Helpers {
  service: Service;
  session: Pick<Session, 'teacher'>;
  layers: Layers;
  analytics: { log: (group: string, feature: string, action: string) => void };
}

/** The text that it helps with. It stays where its owner keeps it. */
interface WrittenText {
  read: () => string;
  write: (text: string) => void;
}

interface PreviewPart {
  text: string;
  /** The wrong word in whose place the text stands. */
  instead?: string;
}

/** How long the keys must rest before the text is checked. */
const REST = 700;

/**
 * Checks the spelling of one text while it is written. The text changes only when the user says so,
 * and nobody waits for the service: without it there are no marks, and that is all.
 */
export class WritingAssistant {
  /** Since the user has typed something. */
  isOffered = false;
  isPreviewing = false;
  /** What may stand in the place of each wrong word. A word once found stays wrong. */
  private suggestions: ReadonlyMap<string, readonly string[]> = new Map();
  private chosen: ReadonlyMap<string, string> = new Map();
  readonly #check: Loader<string, TextCorrection[]>;
  #found: readonly TextCorrection[] = [];
  #log: SpellCheckLog | undefined;
  #resting: ReturnType<typeof setTimeout> | undefined;

  constructor(
    readonly helpers: Helpers,
    private readonly written: WrittenText,
  ) {
    this.#check = new Loader((text, signal) => checkSpelling(helpers.service, text, signal));
    makeAutoObservable<this, 'suggestions' | 'chosen' | 'written'>(
      this,
      { helpers: false, written: false, suggestions: observableRef, chosen: observableRef },
      { autoBind: true },
    );
  }

  get text(): string {
    return this.written.read();
  }

  /** The user types. */
  type(text: string) {
    this.written.write(text);
    if (this.isPreviewing) this.skip();
    this.chosen = new Map();
    this.isOffered = text !== '';
    clearTimeout(this.#resting);
    this.#resting = setTimeout(() => void this.check(text), REST);
  }

  stop() {
    clearTimeout(this.#resting);
  }

  private async check(text: string) {
    await this.#check.load(text);
    if (this.#check.value) this.learn(text, this.#check.value);
  }

  private learn(text: string, corrections: readonly TextCorrection[]) {
    this.#found = corrections;
    const words = new Set(text.split(/\s/));
    const suggestions = new Map<string, readonly string[]>();
    for (const { word = '', correctWord = [] } of corrections) {
      // Dates, amounts and what stands in brackets are no words to correct.
      if (!words.has(word) || /[\d()]/.test(word)) continue;
      suggestions.set(word, [...new Set([...correctWord, ...(suggestions.get(word) ?? [])])]);
    }
    this.suggestions = new Map([...this.suggestions, ...suggestions]);
  }

  get marks(): TextRange[] {
    return findKeywords(this.text, [...this.suggestions.keys()]);
  }

  suggestionsFor(word: string): readonly string[] {
    return this.suggestions.get(word) ?? [];
  }

  /** What stands for the word in the preview. */
  replacementOf(word: string): string {
    return this.chosen.get(word) ?? this.suggestionsFor(word)[0] ?? word;
  }

  choose(word: string, replacement: string) {
    this.chosen = new Map([...this.chosen, [word, replacement]]);
  }

  /** The text with its replacements, in pieces. */
  get preview(): PreviewPart[] {
    const { text, marks } = this;
    const parts = marks.flatMap(({ start, end }, index): PreviewPart[] => {
      const word = text.slice(start, end);
      return [
        { text: text.slice(marks[index - 1]?.end ?? 0, start) },
        { text: this.replacementOf(word), instead: word },
      ];
    });
    return [...parts, { text: text.slice(marks.at(-1)?.end ?? 0) }];
  }

  openPreview() {
    this.isPreviewing = true;
  }

  /** Leaves the text as it is. */
  skip() {
    this.isPreviewing = false;
    this.#log = {
      ErrorSentence: [this.text],
      ListError: [JSON.stringify(this.#found)],
      RevisedSentence: '',
      UseZelCheck: false,
    };
  }

  apply() {
    this.written.write(this.preview.map(({ text }) => text).join(''));
    this.isPreviewing = false;
    if (this.#log) this.#log.UseZelCheck = true;
  }

  /** To be called when the text is sent: tells the service what became of its suggestions. */
  report() {
    const log = this.#log;
    this.#log = undefined;
    if (!log) return;
    postSpellcheck(this.helpers.service, { ...log, RevisedSentence: this.text }).catch((error) =>
      console.debug('No spelling log:', error),
    );
  }
}
