/*
 * Shows the ready sentences of a criterion in a sheet, either to pick one for a text field or to
 * look after them. Both ways open the same list over a CriterionTemplates, which holds the
 * sentences and saves the changes. Known sentences show at once while a fresh read runs. The list
 * fixes its order when it is first drawn, so that rows don't jump under the finger.
 */
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { App } from '#app.ts';
import { foldName } from '#text/names.ts';
import { t } from '#text/translate.ts';
import { Button } from '#ui/basics/button.tsx';
import { IconButton } from '#ui/basics/icon-button.tsx';
import { FavouriteToggle } from '#ui/fields/favourite-toggle.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { LoadState } from '#ui/lists/load-state.tsx';
import { useMoved } from '#ui/moved.ts';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import { openSheet } from '#ui/overlays/sheet.ts';
import { lookOf } from '../criteria';
import type { CriterionText } from '../editor/criterion-text';
import { logComments } from '../log-comments';
import type { CommentTemplate } from '../records';
import { editTemplate } from './edit-template';
import styles from './template-sheets.module.css';
import type { CriterionTemplates } from './templates';

/** Puts one of the ready sentences where the cursor stands. */
export async function chooseTemplate(app: App, field: CriterionText): Promise<void> {
  logComments(app, 'Xem mẫu nhận xét');
  const { templates } = field;
  // Not awaited, so that the sheet opens without waiting for the service.
  void templates.refresh();
  const sentence = await openSheet<string>(
    app.layers,
    { title: t('comment_template') },
    (close) => <Templates app={app} templates={templates} onPick={close} />,
  );
  // Undefined means that the sheet was closed without a choice; the field then stays as it is.
  if (sentence !== undefined) field.insert(sentence);
}

/** Shows the ready sentences of one criterion after the other, to read and change them. */
export async function manageTemplates(app: App, fields: readonly CriterionText[]): Promise<void> {
  // The value of an option is its index in fields, which leads back to the field below.
  const index = await chooseOption(app.layers, {
    title: t('comment_template'),
    options: fields.map(({ criterion }, value) => {
      const { CommentCriteriaName: label = '', DictionaryKey } = criterion;
      return { value, label, icon: lookOf(DictionaryKey).icon };
    }),
  });
  // Closing the list gives no index, and -1 finds no field. This is what ends the calls that
  // manageTemplates makes to itself.
  const field = fields[index ?? -1];
  if (!field) return;
  const { criterion, templates } = field;
  void templates.refresh();
  const title = (
    <span className={styles.criterion}>
      <Icon name={lookOf(criterion.DictionaryKey).icon} />
      {criterion.CommentCriteriaName}
    </span>
  );
  await openSheet<void>(app.layers, { title }, () => <Templates app={app} templates={templates} />);
  // Back to the list of criteria once the sheet of one is closed.
  await manageTemplates(app, fields);
}

interface TemplatesProps {
  app: App;
  templates: CriterionTemplates;
  /**
   * With it the sentences are buttons, without it plain text. The heart and the pencil are there
   * in both cases.
   */
  onPick?: (sentence: string) => void;
}

/**
 * The list is made in a function because its first drawing fixes the order. Drawn before the
 * sentences were there, it would fix an empty order and take them all for added ones.
 */
const Templates = (props: TemplatesProps) => (
  <LoadState of={props.templates.all}>{() => <TemplateList {...props} />}</LoadState>
);

const TemplateList = observer(({ app, templates, onPick }: TemplatesProps) => {
  // A row stays in its place while the sheet is open, whatever becomes of its heart.
  const [first] = useState(() => templates.rows.toSorted(byFavour).map(idOf));
  // New sentences are appended to rows, so turning them round puts the latest on top. With first
  // as [b, a] and rows as [a, b, c, d], shown becomes [d, c, b, a].
  const added = templates.rows.filter((one) => !first.includes(idOf(one))).reverse();
  // Goes by the fixed ids but takes the present contents; an id that a fresh read no longer has
  // drops out.
  const old = first.flatMap((id) => templates.rows.find((one) => idOf(one) === id) ?? []);
  const shown = [...added, ...old];
  // The line that tells of a failure moves them, too.
  const list = useMoved<HTMLUListElement>([templates.all.failed, ...shown.map(idOf)]);

  const add = async () => {
    logComments(app, 'Thêm mẫu nhận xét');
    if (!(await editTemplate(app, templates))) return;
    // An added sentence stands first, out of sight if the user has scrolled down. After a
    // cancelled sheet nothing moves.
    list.current?.firstElementChild?.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
  };

  return (
    <div className={styles.templates}>
      <ul ref={list}>
        {shown.map((template) => {
          const { CommentContent = '', IsFavorite = false } = template;
          return (
            <li key={idOf(template)}>
              {onPick ? (
                <button type="button" onClick={() => onPick(CommentContent)}>
                  {CommentContent}
                </button>
              ) : (
                <p>{CommentContent}</p>
              )}
              <FavouriteToggle
                value={IsFavorite}
                onChange={(value) => void templates.favour(template, value)}
              />
              <IconButton
                icon="ic_template_edit"
                label={t('edit_comment_template')}
                onClick={() => editTemplate(app, templates, template)}
              />
            </li>
          );
        })}
      </ul>
      <Button look="text" icon="Plus" block onClick={add}>
        {t('add_comment_template')}
      </Button>
    </div>
  );
});

function idOf({ CommentTemplateId = '' }: CommentTemplate): string {
  return CommentTemplateId;
}

/** Favourites first, then by the alphabet without accents. */
function byFavour(a: CommentTemplate, b: CommentTemplate): number {
  // If only b is a favourite, 1 - 0 puts b first. If both or neither are, the difference is 0 and
  // the folded texts decide; equal texts give 0 and keep their order.
  const [nameA, nameB] = [foldName(a.CommentContent), foldName(b.CommentContent)];
  return (
    Number(b.IsFavorite ?? false) - Number(a.IsFavorite ?? false) ||
    (nameA < nameB ? -1 : Number(nameA > nameB))
  );
}
