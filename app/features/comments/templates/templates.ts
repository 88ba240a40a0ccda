import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { Loader } from '#state/loader.ts';
import { formatDate } from '#text/dates.ts';
import type { CommentTemplate } from '../records';
import {
  createCommentTemplate,
  fetchCommentTemplates,
  setCommentTemplateFavorite,
  updateCommentTemplate,
} from '../requests';

/** Those of one user on one day. */
interface Known {
  whose: string;
  byCriterion: Map<string, CriterionTemplates>;
}

const ofApps = new WeakMap<App, Known>();

/** They stay from one child to the next, so that the thirtieth comment doesn't wait for them. */
export function templatesFor(app: App, criterionId: string): CriterionTemplates {
  const whose = `${app.session.account} ${formatDate(new Date())}`;
  let known = ofApps.get(app);
  if (known?.whose !== whose) known = { whose, byCriterion: new Map() };
  ofApps.set(app, known);
  const templates = known.byCriterion.get(criterionId) ?? new CriterionTemplates(app, criterionId);
  known.byCriterion.set(criterionId, templates);
  return templates;
}

/** The ready sentences for one criterion, read when they are first wanted. */
export class CriterionTemplates {
  readonly all: Loader<string, readonly CommentTemplate[]>;

  constructor(
    private readonly app: App,
    private readonly criterionId: string,
  ) {
    this.all = new Loader((id, signal) => fetchCommentTemplates(app.service, id, signal));
    makeAutoObservable<this, 'app'>(this, { app: false, all: false }, { autoBind: true });
  }

  get rows(): readonly CommentTemplate[] {
    return this.all.value ?? [];
  }

  async want(): Promise<void> {
    await this.all.need(this.criterionId);
  }

  /** Shows at once, and goes back when the service refuses. */
  async favour(template: CommentTemplate, IsFavorite: boolean): Promise<void> {
    const { service } = this.app;
    this.#put({ ...template, IsFavorite });
    await this.app.task(() => setCommentTemplateFavorite(service, template, IsFavorite), {
      key: `favourite ${template.CommentTemplateId}`,
      undo: () => this.#put(template),
    });
  }

  /** Saves a new sentence, or another one in the place of an old. Tells whether it is saved. */
  async save(content: string, old?: CommentTemplate): Promise<boolean> {
    const saved = await this.app.task(() =>
      old ? updateCommentTemplate(this.app, old, content) : this.#add(content),
    );
    if (saved) this.#put({ ...old, CommentContent: content, ...saved });
    return saved !== undefined;
  }

  /** A sentence that is there already stays the only one: it may be from a try whose answer was lost. */
  async #add(content: string): Promise<CommentTemplate> {
    const { app, criterionId } = this;
    const all = await fetchCommentTemplates(app.service, criterionId);
    const there = all.find(({ CommentContent }) => CommentContent === content);
    return there ?? createCommentTemplate(app, criterionId, content);
  }

  #put(template: CommentTemplate) {
    const isOld = (one: CommentTemplate) => one.CommentTemplateId === template.CommentTemplateId;
    this.all.change((all) =>
      all.some(isOld) ? all.map((one) => (isOld(one) ? template : one)) : [...all, template],
    );
  }
}
