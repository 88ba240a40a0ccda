import type { Draft } from '#session/drafts.ts';
import { formatDate } from '#text/dates.ts';
import { wholePhoto } from '#ui/pictures/photo-address.ts';
import { choosePhotos } from '#ui/pictures/picker/choose-photos.tsx';
import { viewPhotos } from '#ui/pictures/viewer/view-photos.tsx';
import type { DayMenu } from '../menu/day-menu';
import type { DayMeal, MealPhoto } from '../records';
import { galleryWith } from './gallery';
import { PhotoCaption } from './photo-caption';

interface Unsent {
  files: readonly File[];
  /** What the file service has answered, where only the second step has failed. */
  uploaded?: unknown;
  /** The meal's photos before that step, for as long as nobody knows whether it was done. */
  before?: readonly MealPhoto[];
}

/** Nothing where the meal has them: then only the answer got lost. */
function missingFrom({ photos }: DayMeal, { files, before }: Unsent): readonly File[] {
  if (!before) return files;
  const nameOf = ({ id, address }: MealPhoto) => id ?? address;
  const known = new Set(before.map(nameOf));
  const added = photos.filter((photo) => !known.has(nameOf(photo)));
  return added.length < files.length ? files : [];
}

/** The photos of the meals on a menu. Those that could not be sent stay until they are. */
export class MealPhotos {
  constructor(private readonly menu: DayMenu) {}

  #draftOf({ mealId }: DayMeal): Draft<Unsent> {
    const { classroomId, date } = this.menu.of;
    return this.menu.app.drafts.at(`photos of ${mealId} ${classroomId} ${formatDate(date)}`);
  }

  unsentOf(meal: DayMeal): readonly File[] {
    const { content } = this.#draftOf(meal);
    return content ? missingFrom(meal, content) : [];
  }

  async add(meal: DayMeal): Promise<void> {
    const { app, area } = this.menu;
    const { most } = area.photos;
    const draft = this.#draftOf(meal);
    const unsent = most === 1 ? [] : this.unsentOf(meal);
    // The only one may always be replaced.
    const max = most === 1 ? 1 : most - meal.photos.length - unsent.length;
    const files = await choosePhotos(app.layers, { max });
    if (files.length === 0) return;
    draft.content = { files: [...unsent, ...files] };
    await this.send(meal);
  }

  async send(meal: DayMeal): Promise<void> {
    const { app, area, of } = this.menu;
    const draft = this.#draftOf(meal);
    const read = async () => {
      const { meals } = await area.fetchMenu(app.service, of);
      return meals.find(({ mealId }) => mealId === meal.mealId) ?? meal;
    };
    const work = async () => {
      if (!draft.content) return;
      const { files, uploaded = await area.photos.upload(app.service, files) } = draft.content;
      const there = await read();
      if (missingFrom(there, draft.content).length > 0) {
        const attempt = { files, uploaded, before: there.photos };
        draft.content = attempt;
        try {
          await area.photos.attach(app.service, { ...of, mealId: meal.mealId }, uploaded);
        } catch (error) {
          if (missingFrom(await read(), attempt).length > 0) {
            draft.content = { files, uploaded };
            throw error;
          }
        }
      }
      draft.content = undefined;
    };
    await app.task(work, { changes: ['meals'] });
    await this.menu.refresh();
  }

  discard(meal: DayMeal) {
    this.#draftOf(meal).content = undefined;
  }

  /** One of the meal's photos, or of those after them that are still to be sent. */
  async remove(meal: DayMeal, place: number): Promise<void> {
    const { app, area, of } = this.menu;
    const photo = meal.photos[place];
    if (!photo) {
      const files = this.unsentOf(meal).filter((_, index) => index !== place - meal.photos.length);
      this.#draftOf(meal).content = files.length > 0 ? { files } : undefined;
      return;
    }
    // Those that came without an answer would seem to be missing again.
    if (this.unsentOf(meal).length === 0) this.discard(meal);
    const { mealId } = meal;
    const work = () => area.photos.remove(app.service, { ...of, mealId }, photo.id ?? '');
    await app.task(work, { changes: ['meals'] });
    await this.menu.refresh();
  }

  view(meal: DayMeal, place: number): Promise<void> {
    const { app, area, meals } = this.menu;
    const { photos, start } = galleryWith(meals, meal, place, area.gallery);
    // One that is still to be sent is looked at by itself.
    const unsent = this.unsentOf(meal)[place - meal.photos.length];
    if (unsent) return viewPhotos(app.layers, [unsent]);
    return viewPhotos(
      app.layers,
      photos.map(({ photo }) => wholePhoto(photo.address)),
      {
        start,
        caption: (index) => photos[index] && <PhotoCaption key={index} meal={photos[index].meal} />,
      },
    );
  }
}
