import { t } from '#text/translate.ts';
import type { IconName } from '#ui/icons/icons.ts';
import type { Tone } from '#ui/tone.ts';

/** The classic pages, which managers have too, and the newer ones. */
export type Look = 'classic' | 'newer';

/** What can be done with the results of a class. */
interface Offer {
  icon: IconName;
  title?: string;
  text: string;
  button: string;
}

/** What tells the pages of one look from those of the other. */
export interface EvaluationLook {
  routes: {
    class: '/classAcademicAssessment' | '/teacher-new/classAcademicAssessment';
    child: '/studentAcademicAssessment' | '/teacher-new/studentAcademicAssessment';
  };
  periodsTitle: () => string;
  countsPeriods?: true;
  sentTags: () => { sent: string; notSent: string };
  /** The colour of a bar that is not full yet. */
  barTone: Tone;

  /** The children of a class stand in groups that fold, each with a bar; else behind tabs. */
  inGroups?: true;
  /** Nothing can be sent before a child has a level. */
  waitsForResults?: true;
  offerToSend: (isApprovalRequired: boolean) => Offer;
  offerToRecall: (sentAt: string) => Offer;
  asksInSheet?: true;

  /** What becomes of new entries when another child is opened. */
  onMove: 'ask' | 'save';
  /** The arrows go on from the last child to the first. */
  arrowsWrap?: true;
  /** Ticked criteria get one level, which is saved at once; else all of them do, and it is not. */
  picksCriteria?: true;
  /** The button doesn't save a result without any level. */
  needsLevel?: true;
  maxPhotos: number;
  /** Criteria stand in the order of their numbers; else as they came. */
  sortsCriteria?: true;
  closeButton?: true;
  saveButton: (isSent: boolean) => string;
  /** Asked before new entries are left. */
  leaving: () => { title: string; message: string };
}

export const looks: Record<Look, EvaluationLook> = {
  classic: {
    routes: { class: '/classAcademicAssessment', child: '/studentAcademicAssessment' },
    periodsTitle: () => t('Kỳ đánh giá'),
    countsPeriods: true,
    sentTags: () => ({ sent: t('Đã gửi kết quả'), notSent: t('Chưa gửi kết quả') }),
    barTone: 'leave',

    inGroups: true,
    waitsForResults: true,
    offerToSend: (isApprovalRequired) => ({
      icon: 'ic_send_multiple_assessment',
      title: t('Gửi đánh giá'),
      text: t(
        isApprovalRequired ? 'Kết quả sẽ gửi tới Quản lý trường' : 'Kết quả sẽ gửi tới Phụ huynh',
      ),
      button: t('Gửi'),
    }),
    offerToRecall: (time) => ({
      icon: 'ic_recall_assessment',
      title: t('Đã gửi đánh giá'),
      text: t('assessment_time', { time }),
      button: t('Thu hồi'),
    }),

    onMove: 'ask',
    arrowsWrap: true,
    maxPhotos: 0,
    sortsCriteria: true,
    closeButton: true,
    saveButton: (isSent) => t(isSent ? 'Gửi' : 'Lưu'),
    leaving: () => ({
      title: t('Kết quả đánh giá sẽ không được lưu lại'),
      message: t('Anh/chị có muốn lưu trước khi rời đi không?'),
    }),
  },
  newer: {
    routes: {
      class: '/teacher-new/classAcademicAssessment',
      child: '/teacher-new/studentAcademicAssessment',
    },
    periodsTitle: () => 'Danh sách kỳ đánh giá',
    sentTags: () => ({ sent: t('sent'), notSent: t('not_send') }),
    barTone: 'present',

    offerToSend: (isApprovalRequired) => ({
      icon: 'ic_send_evaluate',
      text: t(
        isApprovalRequired
          ? 'Gửi kết quả sẽ được gửi tới Quản lý trường'
          : 'Gửi kết quả sẽ được gửi tới bố/mẹ bé',
      ),
      button: 'Gửi thông báo',
    }),
    offerToRecall: (time) => ({
      icon: 'ic_send_evaluate',
      text: `${t('Đã gửi kết quả kỳ đánh giá lúc')} ${time}`,
      button: t('Thu hồi'),
    }),
    asksInSheet: true,

    onMove: 'save',
    picksCriteria: true,
    needsLevel: true,
    maxPhotos: 10,
    saveButton: () => t('Lưu'),
    leaving: () => ({ title: t('notification'), message: t('rate_content_warning') }),
  },
};
