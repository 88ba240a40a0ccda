/*
 * Keeps the selection and the offers for one criterion's text, while the text itself is read and
 * written through the place it is given. Writing through the assistant turns the offers on;
 * putting in a sentence or leaving the field turns them off. A wanted cursor position goes to the
 * view through putCursor.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import type { CommentCriterion } from '#session/records.ts';
import { WritingAssistant } from '#ui/writing/assistant/writing-assistant.ts';
import { logComments } from '../log-comments';
import type { CriterionTemplates } from '../templates/templates';
import { findQuickComments, insertLine, lineAt, type Selection } from './quick-comments';

interface Place {
  read: () => string;
  write: (text: string) => void;
}

/** What is written about one criterion, with the ready sentences that fit. */
export class CriterionText {
  readonly assistant: WritingAssistant;
  selection: Selection = { start: 0, end: 0 };
  /** Where the cursor is to go; a new object each time. */
  cursor: Selection | undefined = undefined;
  private offers = false;

  constructor(
    private readonly app: App,
    readonly criterion: CommentCriterion,
    private readonly place: Place,
    readonly templates: CriterionTemplates,
  ) {
    this.assistant = new WritingAssistant(app, {
      read: place.read,
      // Ready sentences go to place.write directly, past this function, so that choosing one
      // doesn't bring up new offers.
      write: (text) => {
        place.write(text);
        this.offers = true;
      },
    });
    makeAutoObservable<this, 'app' | 'place'>(
      this,
      { app: false, place: false, assistant: false, templates: false },
      { autoBind: true, deep: false },
    );
  }

  get text(): string {
    return this.place.read();
  }

  select(selection: Selection) {
    this.selection = selection;
  }

  /** Up to three ready sentences for the line that is being typed. */
  get quickComments(): readonly string[] {
    if (!this.offers || this.assistant.isPreviewing) return [];
    const sentences = this.templates.rows.flatMap(({ CommentContent }) => CommentContent || []);
    return findQuickComments(this.text, this.selection, sentences);
  }

  leave() {
    this.offers = false;
  }

  /** In the place of what was typed of it. */
  completeLine(sentence: string) {
    // With the lines 'một' and 'hai' and the cursor at 7, places 4 to 7 are replaced; the sentence
    // 'HAI' and its line break take the cursor to 8.
    this.#insert(lineAt(this.text, this.selection), sentence);
  }

  insert(sentence: string) {
    this.#insert(this.selection, sentence);
  }

  #insert(selection: Selection, sentence: string) {
    logComments(this.app, 'Nhận xét nhanh');
    const { text, cursor } = insertLine(this.text, selection, sentence);
    this.place.write(text);
    this.putCursor({ start: cursor, end: cursor });
    this.offers = false;
  }

  putCursor(selection: Selection) {
    this.selection = selection;
    // The copy matters when the keyboard is toggled: the selection passed in is the field's own
    // object, and only a new one makes the view focus again.
    this.cursor = { ...selection };
  }
}
