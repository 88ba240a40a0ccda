import { observer } from 'mobx-react-lite';
import { defineScreen } from '#shell/screen.ts';
import { withClassTitle } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { AppBar } from '#ui/basics/app-bar.tsx';
import { Button } from '#ui/basics/button.tsx';
import { Card } from '#ui/basics/card.tsx';
import { EmptyState } from '#ui/basics/empty-state.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { SearchField } from '#ui/fields/search-field.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { RefreshList } from '#ui/lists/refresh-list.tsx';
import { ChildHeader } from '#ui/pictures/child-header.tsx';
import { ALL_POSES } from '../poses';
import type { ChildFaces } from '../records';
import { ClassFaces, isSetUp } from './class-faces';
import styles from './class-faces-page.module.css';

const ClassFacesPage = observer(({ controller }: { controller: ClassFaces }) => {
  const { app, all, children, counts, classroom, search } = controller;
  return (
    <>
      <AppBar
        title={t(app.area === 'newer' ? 'identification_settings' : 'Thiết lập khuôn mặt')}
        onBack={app.layers.back}
        action={<IconButton icon="ic_help" label={t('Hỗ trợ')} onClick={controller.openHelp} />}
      />
      <div className={styles.choices}>
        {controller.choosesClass && (
          <Button look="outline" block iconAfter="ic_arrow_down" onClick={controller.chooseClass}>
            {withClassTitle(classroom.ClassName)}
          </Button>
        )}
        <SearchField hint="Tìm kiếm học sinh" onSearch={controller.searchFor} />
        {counts && (
          <p className={styles.counts}>
            {t('Đã thiết lập')}{' '}
            <b>
              {counts.done}/{counts.all}
            </b>{' '}
            {t('bé')}
          </p>
        )}
      </div>
      <RefreshList
        from={all}
        rows={children}
        keyOf={({ child }) => child.studentId}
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
            onClick={() => controller.open(faces)}
          />
        )}
      </RefreshList>
    </>
  );
});

interface FaceRowProps {
  faces: ChildFaces;
  hasClass: boolean;
  onClick: () => void;
}

function FaceRow({ faces, hasClass, onClick }: FaceRowProps) {
  const { fullName, nickName, avatarUrl, className } = faces.child;
  return (
    <Card onClick={onClick} className={styles.row}>
      <ChildHeader
        fullName={fullName}
        nickname={nickName}
        photo={avatarUrl}
        className={hasClass ? className : undefined}
      />
      <Icon name={isSetUp(faces) ? 'ic_edit_recognize' : 'ic_navigate_next'} />
      <FaceState count={faces.count} />
    </Card>
  );
}

function FaceState({ count }: { count: number }) {
  const missing = ALL_POSES - count;
  const [icon, text, tone] =
    count === 0
      ? (['ic_no_data_recognize', t('Chưa có dữ liệu'), 'faint'] as const)
      : missing > 0
        ? (['ic_warning_recognize', `Còn thiếu ${missing} ảnh`, 'waiting'] as const)
        : (['ic_check_recognize', t('Đã thiết lập'), 'present'] as const);
  return (
    <span className={styles.state} data-tone={tone}>
      <Icon name={icon} size={20} />
      {text}
    </span>
  );
}

export const screen = defineScreen((app) => new ClassFaces(app), ClassFacesPage, {
  shows: ['faces', 'children'],
});
