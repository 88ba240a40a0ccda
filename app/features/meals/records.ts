import { pipe, transform } from 'valibot';
import { int, list, type Read, record, type Schema, text } from '#service/reply.ts';
import { type StudentSummary, studentFields, studentSummary } from '#session/students.ts';

export interface Dish {
  /** HTML. */
  name: string;
  ingredient: string;
}

export interface MealPhoto {
  /** The older list doesn't tell it; there a meal has one photo. */
  id: string | undefined;
  address: string;
}

/** One meal of a class on a day. */
export interface DayMeal {
  mealId: string;
  name: string;
  description: string;
  dishes: readonly Dish[];
  photos: readonly MealPhoto[];
  eaten: number;
  notEaten: number;
}

const DishRecord = record({ IngredientName: text, DishName: text, IngredientSortOrder: int });

/** In both of the service's lists. */
export const DayMeal: Schema<DayMeal> = pipe(
  record({
    MealId: text,
    MealName: text,
    Description: text,
    Dishes: list(DishRecord),
    CountStudentEat: int,
    CountStudentNotEat: int,
    ListMealPicture: list(record({ MealPictureId: text, MealPictureUrl: text })),
    MealPictureUrl: text,
  }),
  transform((raw) => ({
    mealId: raw.MealId ?? '',
    name: raw.MealName ?? '',
    description: raw.Description ?? '',
    dishes: inOrder(raw.Dishes ?? []),
    photos: [{ MealPictureUrl: raw.MealPictureUrl }, ...(raw.ListMealPicture ?? [])].flatMap(
      ({ MealPictureId: id, MealPictureUrl: address }: MealPictureRecord) =>
        address ? { id, address } : [],
    ),
    eaten: raw.CountStudentEat ?? 0,
    notEaten: raw.CountStudentNotEat ?? 0,
  })),
);

interface MealPictureRecord {
  MealPictureId?: string;
  MealPictureUrl?: string | undefined;
}

/** Those without a place come first, those without a name not at all. */
function inOrder(dishes: readonly Read<typeof DishRecord>[]): Dish[] {
  const placeOf = ({ IngredientSortOrder = Number.MIN_SAFE_INTEGER }) => IngredientSortOrder;
  return dishes
    .toSorted((a, b) => placeOf(a) - placeOf(b))
    .flatMap(({ DishName: name, IngredientName: ingredient = '' }) =>
      name ? { name, ingredient } : [],
    );
}

export function mealTitle({ name }: DayMeal): string {
  return name || 'Bữa ăn';
}

/** Whether a child has eaten; anything else is not known yet. */
export const MealStatus = { notEaten: 0, hasEaten: 1 } as const;
export type MealStatus = (typeof MealStatus)[keyof typeof MealStatus];

/** A child at a meal. */
export interface MealLedgerEntry extends StudentSummary {
  attendance: number | undefined;
  status: MealStatus | undefined;
}

export const MealLedgerEntry: Schema<MealLedgerEntry> = pipe(
  record({ ...studentFields, AttendanceStatus: int, Status: int }),
  transform((raw) => ({
    ...studentSummary(raw),
    attendance: raw.AttendanceStatus,
    status: Object.values(MealStatus).find((status) => status === raw.Status),
  })),
);

/** How many children of a class have eaten. */
export const ClassroomMealSummary = record({
  CoverImage: text,
  ClassroomId: text,
  ClassName: text,
  TotalStudentEat: int,
  TotalStudentNotEat: int,
  TotalStudent: int,
});
export type ClassroomMealSummary = Read<typeof ClassroomMealSummary>;
