import { surely } from '#service/attempt.ts';
import { wasLost } from '#service/error.ts';
import type { Draft } from '#session/drafts.ts';
import { formatDate } from '#text/dates.ts';
import { choosePhotos } from '#ui/pictures/choose-photos.ts';
import { wholePhoto } from '#ui/pictures/photo-address.ts';
import { viewPhotos } from '#ui/pictures/viewer/view-photos.tsx';
import type { DayMenu } from '../menu/day-menu';
import type { DayMeal, MealPhoto } from '../records';
import { galleryWith } from './gallery';
import { PhotoCaption } from './photo-caption';

interface Unsent {
  files: readonly File[];
  /** What the file service has answered, where only the second step has failed. */
  uploaded?: unknown;
  /** The meal's photos before that step. */
  before?: readonly MealPhoto[];
  /** The service has them; the menu is still to be read again. */
  isSent?: true;
}

const nameOf = ({ id, address }: MealPhoto) => id ?? address;

/** Nothing where the meal has them: then only the answer got lost. */
function missingFrom({ photos }: DayMeal, { files, before }: Unsent): readonly File[] {
  if (!before) return files;
  const known = new Set(before.map(nameOf));
  const added = photos.filter((photo) => !known.has(nameOf(photo)));
  return added.length < files.length ? files : [];
}

/** The photos of the meals on a menu. Those that could not be sent stay until they are. */
export class MealPhotos {
  constructor(private readonly menu: DayMenu) {}

  #keyOf({ mealId }: DayMeal): string {
    const { classroomId, date } = this.menu.of;
    return `photos of ${mealId} ${classroomId} ${formatDate(date)}`;
  }

  #draftOf(meal: DayMeal): Draft<Unsent> {
    return this.menu.app.drafts.at(this.#keyOf(meal));
  }

  /** Those that the menu doesn't have, sent or not. */
  unsentOf(meal: DayMeal): readonly File[] {
    const { content } = this.#draftOf(meal);
    return content ? missingFrom(meal, content) : [];
  }

  hasFailed(meal: DayMeal): boolean {
    if (this.menu.app.isWriting(this.#keyOf(meal))) return false;
    return this.unsentOf(meal).length > 0 && !this.#draftOf(meal).content?.isSent;
  }

  async add(meal: DayMeal): Promise<void> {
    const { app, area } = this.menu;
    const { most } = area.photos;
    const draft = this.#draftOf(meal);
    const unsent = most === 1 ? [] : this.unsentOf(meal);
    // The only one may always be replaced.
    const max = most === 1 ? 1 : most - meal.photos.length - unsent.length;
    const files = await choosePhotos(app, { max });
    if (files.length === 0) return;
    draft.content = { files: [...unsent, ...files] };
    await this.send(meal);
  }

  async send(meal: DayMeal): Promise<void> {
    const { app, area, of } = this.menu;
    const { most, upload, attach } = area.photos;
    const draft = this.#draftOf(meal);
    const work = async () => {
      if (!draft.content) return;
      const there = await this.#latest(meal);
      let { files, uploaded, before } = draft.content;
      if (missingFrom(there, draft.content).length > 0) {
        // A colleague may have added some; the only one may always be replaced.
        const room = most === 1 ? 1 : Math.max(0, most - there.photos.length);
        if (files.length > room) {
          files = files.slice(0, room);
          uploaded = undefined;
          app.toasts.show('warning', `Mỗi bữa có tối đa ${most} ảnh: đã thêm ${room} ảnh`);
        }
        before = there.photos;
        uploaded ??= files.length > 0 ? await upload(app.service, files) : undefined;
        const attempt = { files, uploaded, before };
        draft.content = attempt;
        const isThere = async () => missingFrom(await this.#latest(meal), attempt).length === 0;
        const write = () => attach(app.service, { ...of, mealId: meal.mealId }, uploaded);
        try {
          if (files.length > 0) await surely(write, isThere);
        } catch (error) {
          // After a refusal, what the meal has by the next try is a colleague's.
          if (!wasLost(error)) draft.content = { files, uploaded };
          throw error;
        }
      }
      draft.content = { files, before, isSent: true };
    };
    await app.task(work, { key: this.#keyOf(meal), cover: true, changes: ['meals'] });
    await this.menu.refresh();
    if (draft.content?.isSent && !this.menu.menu.failed) this.discard(meal);
  }

  discard(meal: DayMeal) {
    this.#draftOf(meal).content = undefined;
  }

  /** One of the meal's photos, or of those after them that are still to be sent. */
  async remove(meal: DayMeal, index: number): Promise<void> {
    const { app, area, of } = this.menu;
    const photo = meal.photos[index];
    if (!photo) {
      const files = this.unsentOf(meal).filter((_, at) => at !== index - meal.photos.length);
      this.#draftOf(meal).content = files.length > 0 ? { files } : undefined;
      return;
    }
    // Those that came without an answer would seem to be missing again.
    if (this.unsentOf(meal).length === 0) this.discard(meal);
    const { mealId } = meal;
    // A colleague may have put another one in its place, which is to stay.
    const isGone = async () => {
      const { photos } = await this.#latest(meal);
      return photos.every((one) => nameOf(one) !== nameOf(photo));
    };
    const write = () => area.photos.remove(app.service, { ...of, mealId }, photo.id);
    const work = async () => {
      if (!(await isGone())) await surely(write, isGone);
    };
    await app.task(work, { changes: ['meals'] });
    await this.menu.refresh();
  }

  /** The meal as the service has it now. */
  async #latest(meal: DayMeal): Promise<DayMeal> {
    const { app, area, of } = this.menu;
    const { meals } = await area.fetchMenu(app.service, of);
    return meals.find(({ mealId }) => mealId === meal.mealId) ?? meal;
  }

  view(meal: DayMeal, index: number): Promise<void> {
    const { app, area, meals } = this.menu;
    const { photos, start } = galleryWith(meals, meal, index, area.gallery);
    // One that is still to be sent is looked at by itself.
    const unsent = this.unsentOf(meal)[index - meal.photos.length];
    if (unsent) return viewPhotos(app.layers, [unsent]);
    return viewPhotos(
      app.layers,
      photos.map(({ photo }) => wholePhoto(photo.address)),
      {
        start,
        caption: (at) => photos[at] && <PhotoCaption key={at} meal={photos[at].meal} />,
      },
    );
  }
}
