/*
 * Draws the list of children with the state of each one's face photos, and wires it to a
 * ClassFaces controller. The controller holds the class, the search and the loaded list; the page
 * only reads them and hands taps and typing back, and as an observer it is drawn again when they
 * change. For each row the wording comes from stateOf and the mark at the end from isReady, so
 * both have to agree on who is ready.
 */
import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { formatNameWithDetail } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { ClassField } from '#ui/fields/pick-field.tsx';
import { SearchField } from '#ui/fields/search-field.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { ChildRow } from '#ui/rows/child-row.tsx';
import { ALL_POSES } from '../poses';
import { type ChildFaces, needRenewal } from '../records';
import { ClassFaces, isReady } from './class-faces';
import styles from './class-faces-page.module.css';

const ClassFacesPage = observer(({ controller }: { controller: ClassFaces }) => {
  const { app, all, children, counts, classroom, search } = controller;
  // The line of counts is left out while nothing is loaded and also for a class without children.
  // Its numbers are of the whole list, while the rows are those that the search lets through.
  return (
    <>
      <AppBar
        title={t(app.area === 'newer' ? 'identification_settings' : 'Thiết lập khuôn mặt')}
        onBack={app.layers.back}
        action={<IconButton icon="ic_help" label={t('Hỗ trợ')} onClick={controller.openHelp} />}
      />
      {controller.choosesClass && <ClassField of={classroom} onPick={controller.chooseClass} />}
      <div className={styles.choices}>
        <SearchField hint={t('Tìm kiếm học sinh')} onSearch={controller.searchFor} />
        {!!counts?.all && (
          <p className={styles.counts}>
            <span>
              {t('Đã thiết lập')}{' '}
              <b>
                {counts.done}/{counts.all}
              </b>{' '}
              {t('bé')}
            </span>
            {counts.old > 0 && (
              <span className={styles.old} data-tone="waiting">
                {t('Cần cập nhật ảnh')} <b>{counts.old}</b>
              </span>
            )}
          </p>
        )}
      </div>
      <RefreshList
        from={all}
        rows={children}
        keyOf={keyOf}
        placeOf={placeOf}
        about={search}
        cards
        empty={
          <EmptyState
            title={
              search.trim()
                ? `Không có kết quả với từ khóa "${search.trim()}"`
                : 'Không có học sinh nào trong lớp!'
            }
          />
        }
      >
        {(faces) => (
          <FaceRow
            faces={faces}
            hasClass={controller.hasClasses}
            look={app.area === 'newer' ? 'newer' : 'classic'}
            onClick={() => controller.open(faces)}
          />
        )}
      </RefreshList>
    </>
  );
});

/**
 * Used above, yet only when the page is drawn; by then the module has run to its end and both
 * constants are set.
 */
const keyOf = ({ child }: ChildFaces) => child.studentId;
/** Those who are ready stand last. */
const placeOf = (faces: ChildFaces) => `${keyOf(faces)} ${isReady(faces)}`;

interface FaceRowProps {
  faces: ChildFaces;
  /**
   * True when the list is of the whole school, where a row has to name the child's class.
   */
  hasClass: boolean;
  look: 'classic' | 'newer';
  onClick: () => void;
}

function FaceRow({ faces, hasClass, look, onClick }: FaceRowProps) {
  const { fullName, nickName, avatarUrl, className } = faces.child;
  const { icon, text, tone } = stateOf(faces, look);
  // Decides the end of the row: an edit icon for the ready, otherwise an arrow or the words for
  // setting up, depending on the look.
  const ready = isReady(faces);
  return (
    <ChildRow
      fullName={formatNameWithDetail(fullName, nickName)}
      photo={avatarUrl}
      className={hasClass ? className : undefined}
      onClick={onClick}
      below={
        <span className={styles.state} data-tone={tone}>
          <Icon name={icon} size={20} />
          {text}
        </span>
      }
    >
      {ready && <Icon name="ic_edit_recognize" className={styles.edit} />}
      {!ready && look === 'newer' && <Icon name="ic_navigate_next" />}
      {!ready && look === 'classic' && <span className={styles.setUp}>{t('Thiết lập')}</span>}
    </ChildRow>
  );
}

/**
 * Picks the one state that a row shows. The cases are tried from top to bottom and the first that
 * fits wins, so their order matters.
 */
function stateOf(faces: ChildFaces, look: FaceRowProps['look']) {
  const { count, settings } = faces;
  const missing = { icon: 'ic_warning_recognize', tone: 'waiting' } as const;
  if (count === 0) {
    return { icon: 'ic_no_data_recognize', tone: 'faint', text: t('Chưa có dữ liệu') } as const;
  }
  // Old photos go before missing ones: a child with 3 of 5 photos, one of them out of date, is
  // asked for new photos and not for the 2 that are lacking.
  if (needRenewal(settings)) return { ...missing, text: t('Cần cập nhật ảnh') };
  if (isReady(faces)) {
    return { icon: 'ic_check_recognize', tone: 'present', text: t('Đã thiết lập') } as const;
  }
  // Here the count is below ALL_POSES, as a full and recent set has returned above. With 3 of 5
  // the newer look says that 2 are missing, the classic one says 3/5.
  const text =
    look === 'newer' ? `Còn thiếu ${ALL_POSES - count} ảnh` : `Thiết lập ${count}/${ALL_POSES} ảnh`;
  return { ...missing, text };
}

export const screen = defineScreen((app) => new ClassFaces(app), ClassFacesPage, {
  shows: ['faces', 'children'],
});
