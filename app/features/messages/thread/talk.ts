import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { Indicator } from '#state/indicator.ts';
import type { Source } from '#state/reading.ts';
import { t } from '#text/translate.ts';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import { confirm } from '#ui/overlays/confirm.tsx';
import type { MessageThreadItem } from '../records';
import { isOwnReply } from '../writer';
import { type AnswerRequests, Answers } from './answers';
import type { ReplyComposer } from './reply-composer';
import type { Unsent } from './unsent';

interface TalkOptions {
  /** Under which name its use is reported. */
  feature: string;
  /** An answer was sent, changed or deleted. */
  onAnswer?: () => Promise<void>;
}

/** The answers below something that parents have sent, and the box for the next one. */
export class Talk {
  readonly answers: Answers;
  /** The answer to be scrolled to; a new object each time. */
  inSight: { key: string } | undefined = undefined;

  constructor(
    readonly app: App,
    requests: AnswerRequests,
    private readonly options: TalkOptions,
  ) {
    this.answers = new Answers(app, requests);
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get composer(): ReplyComposer {
    return this.answers.composer;
  }

  /** Not to the first answers: they come while she reads what is answered. */
  get followsEnd(): boolean {
    return this.answers.loaded.value !== undefined;
  }

  /** What is answered shows before the answers, and stays when they can't be read. */
  sourceBelow(answered: Source, refresh: () => Promise<void>): Source {
    const { loaded } = this.answers;
    const loading = answered.loading || loaded.loading;
    const failed = answered.failed ?? loaded.failed;
    return {
      state: loading ? 'refreshing' : 'end',
      loading,
      failed: failed && 'refreshing',
      indicator: noIndicator,
      refresh,
    };
  }

  isOwn(reply: MessageThreadItem): boolean {
    return isOwnReply(this.app.session, reply);
  }

  /** What can be done with an own answer. */
  async chooseAction(reply: MessageThreadItem): Promise<void> {
    const { layers } = this.app;
    const action = await chooseOption(layers, {
      options: [
        { value: 'edit', label: t('Sửa phản hồi') },
        { value: 'delete', label: t('Xóa phản hồi') },
      ],
    });
    if (action === 'edit') this.composer.startEdit(reply);
    if (action !== 'delete') return;
    const isSure = await confirm(layers, {
      title: t('Xóa phản hồi'),
      message: t('Bạn có chắc chắn muốn xóa phản hồi không?'),
    });
    if (!isSure) return;
    this.composer.drop(reply);
    await this.answers.remove(reply);
    await this.options.onAnswer?.();
  }

  /** Puts an answer that could not be sent back into the box. */
  edit(one: Unsent) {
    this.composer.begin(one);
    // It may stand in the thread after all.
    void this.answers.load();
  }

  async submit(): Promise<void> {
    this.log('Bình luận');
    const { current } = this.composer;
    const sent = this.answers.send(current);
    this.inSight = { key: current.id };
    if (!(await sent)) return;
    // What others have written meanwhile counts as read only once it shows.
    await this.answers.load();
    if (!this.answers.loaded.failed) await this.options.onAnswer?.();
  }

  /** The reports count them all as messages, whatever is answered. */
  logQuickReply() {
    this.app.analytics.log('Tương tác', 'Tin nhắn', 'Phản hồi nhanh');
  }

  private log(action: string) {
    this.app.analytics.log('Tương tác', this.options.feature, action);
  }

  /** What is answered stays in sight beside the keyboard, which takes its time to come up. */
  startTyping() {
    setTimeout(() => {
      const { target, old } = this.composer.current;
      const answered = target ?? old ?? this.answers.rows.at(-1)?.reply;
      if (answered) this.inSight = { key: answered.id };
    }, UNTIL_KEYBOARD);
  }
}

const UNTIL_KEYBOARD = 500;
const noIndicator = new Indicator();
