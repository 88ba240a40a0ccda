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
import { ReplyComposer } from './reply-composer';

interface TalkOptions {
  /** Under which name its use is reported. */
  feature: string;
  /** An answer was sent, changed or deleted. */
  onAnswer?: () => Promise<void>;
}

/** The answers below something that parents have sent, and the box for the next one. */
export class Talk {
  readonly answers: Answers;
  readonly composer: ReplyComposer;
  /** The answer to be scrolled to; a new object each time. */
  inSight: { key: string } | undefined = undefined;

  constructor(
    readonly app: App,
    requests: AnswerRequests,
    private readonly options: TalkOptions,
  ) {
    this.answers = new Answers(app, requests);
    this.composer = new ReplyComposer(app, requests.place);
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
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
    if (this.composer.draft.editingReply?.id === reply.id) this.composer.cancel();
    await this.answers.remove(reply);
    await this.options.onAnswer?.();
  }

  /** Puts an answer that could not be sent back into the box. */
  editUnsent(id: string) {
    const { answer, ...about } = this.answers.takeBack(id) ?? {};
    if (answer) this.composer.startEdit(answer, about);
  }

  async submit(): Promise<void> {
    this.log('Bình luận');
    const { answer, replyTarget, editingReply } = this.composer.take();
    const sent = editingReply
      ? this.answers.change(editingReply, answer)
      : this.answers.add(answer, replyTarget);
    this.show(answer);
    await sent;
    await this.options.onAnswer?.();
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
      const { replyTarget, editingReply } = this.composer.draft;
      this.show(replyTarget ?? editingReply ?? this.answers.rows.at(-1)?.reply);
    }, UNTIL_KEYBOARD);
  }

  private show(reply: MessageThreadItem | undefined) {
    if (reply) this.inSight = { key: reply.id };
  }
}

const UNTIL_KEYBOARD = 500;
const noIndicator = new Indicator();
