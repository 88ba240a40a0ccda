import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { Attempt, surely } from '#service/attempt.ts';
import { Overtaken } from '#service/error.ts';
import { Loader } from '#state/loader.ts';
import { formatDate } from '#text/dates.ts';
import type { CommentTemplate } from '../records';
import {
  createCommentTemplate,
  fetchCommentTemplates,
  setCommentTemplateFavorite,
  updateCommentTemplate,
} from '../requests';

/** They stay from one child to the next, so that the thirtieth comment doesn't wait for them. */
export function templatesFor(app: App, criterionId: string): CriterionTemplates {
  const place = `templates for ${criterionId} on ${formatDate(new Date())}`;
  return app.drafts.keep(place, () => new CriterionTemplates(app, criterionId));
}

/** The ready sentences for one criterion, read when they are first wanted. */
export class CriterionTemplates {
  readonly all: Loader<string, readonly CommentTemplate[]>;
  readonly #attempt = new Attempt();
  /** The hearts that are being saved. What is read meanwhile may be from before her tap. */
  private readonly hearts = new Map<string | undefined, boolean>();

  constructor(
    private readonly app: App,
    private readonly criterionId: string,
  ) {
    this.all = new Loader((id, signal) => fetchCommentTemplates(app.service, id, signal));
    makeAutoObservable<this, 'app'>(this, { app: false, all: false }, { autoBind: true });
  }

  get rows(): readonly CommentTemplate[] {
    return (this.all.value ?? []).map((one) => {
      const IsFavorite = this.hearts.get(one.CommentTemplateId);
      return IsFavorite === undefined ? one : { ...one, IsFavorite };
    });
  }

  async want(): Promise<void> {
    await this.all.need(this.criterionId);
  }

  /** Colleagues add to them, too. Those that are known show meanwhile. */
  async refresh(): Promise<void> {
    await (this.all.value ? this.all.refresh() : this.want());
  }

  /** Shows at once, and goes back when the service refuses. Of several taps the last one counts. */
  async favour(template: CommentTemplate, IsFavorite: boolean): Promise<void> {
    const { CommentTemplateId: id } = template;
    let saved = template;
    const wanted = () => this.latest(saved);
    const send = async () => {
      try {
        while (wanted().IsFavorite !== saved.IsFavorite) saved = await this.#mark(wanted());
      } finally {
        this.settle(saved);
      }
    };
    this.hearts.set(id, IsFavorite);
    await this.app.task(send, { key: `favourite ${id}` });
  }

  private settle({ CommentTemplateId: id, IsFavorite }: CommentTemplate) {
    this.hearts.delete(id);
    this.all.change((all) =>
      all.map((one) => (one.CommentTemplateId === id ? { ...one, IsFavorite } : one)),
    );
  }

  async #mark(template: CommentTemplate): Promise<CommentTemplate> {
    const isIt = sameAs(template);
    await surely(
      () => setCommentTemplateFavorite(this.app.service, template),
      () => this.#find((one) => isIt(one) && !!one.IsFavorite === template.IsFavorite),
    );
    return template;
  }

  /** The sentence as it is known now. */
  latest(template: CommentTemplate): CommentTemplate {
    return this.rows.find(sameAs(template)) ?? template;
  }

  /** Saves a new sentence, or another one in the place of an old. Tells whether it is saved. */
  async save(content: string, old?: CommentTemplate): Promise<boolean> {
    const saved = await this.app.task(() =>
      old ? this.#change(old, content) : this.#add(content),
    );
    if (saved) this.#put({ ...old, CommentContent: content, ...saved });
    return saved !== undefined;
  }

  #add(content: string): Promise<CommentTemplate> {
    return this.#attempt.add(
      [content],
      ({ name }) => createCommentTemplate(this.app, this.criterionId, content, name),
      () => this.#find(({ CommentContent }) => CommentContent === content),
    );
  }

  /** Colleagues have the same sentences, and these here may be from the morning. */
  async #change(old: CommentTemplate, content: string): Promise<CommentTemplate> {
    const isIt = sameAs(old);
    const now = await this.#find(isIt);
    if (now && now.CommentContent !== old.CommentContent && now.CommentContent !== content) {
      this.#put(now);
      throw new Overtaken();
    }
    return surely(
      () => updateCommentTemplate(this.app, old, content),
      () => this.#find((one) => isIt(one) && one.CommentContent === content),
    );
  }

  /** What the service has by now. */
  async #find(isIt: (one: CommentTemplate) => boolean): Promise<CommentTemplate | undefined> {
    const all = await fetchCommentTemplates(this.app.service, this.criterionId);
    return all.find(isIt);
  }

  #put(template: CommentTemplate) {
    const isOld = sameAs(template);
    this.all.change((all) =>
      all.some(isOld) ? all.map((one) => (isOld(one) ? template : one)) : [...all, template],
    );
  }
}

function sameAs({ CommentTemplateId: id }: CommentTemplate) {
  return ({ CommentTemplateId }: CommentTemplate) => CommentTemplateId === id;
}
