/*
 * Serves the ready sentences for comments: lists them by criterion, adds new ones, changes their
 * text and marks favourites. The list starts with the TEXTS of each criterion, and the writing
 * requests change it in place. That relies on perSchool handing back the same array at every call.
 */
import { boolean, literal, minLength, optional, pipe, strictObject, string } from 'valibot';
import { criteriaOf } from '../account/systems';
import { guid } from '../data/chance';
import { perSchool } from '../school';
import { bodyOf, endpoints } from '../service/endpoints';
import { refusal } from '../service/refusal';
import { TEXTS } from './day-comments';

/** Ready sentences for comments. */
export const templates = endpoints();

const PATH = '/apis/g1/kids/teacher-mobile/CommentTemplates';

interface Template {
  criterionId: string;
  CommentTemplateId: string;
  CommentContent: string;
  /** Some come as a number. */
  IsFavorite?: boolean | number;
}

/**
 * The first sentence of a criterion has no IsFavorite at all, since spreading false adds nothing.
 * Four sentences get, in order: no field, 0, 1, 0.
 */
const templatesOf = perSchool((school) =>
  criteriaOf(school).flatMap(({ CommentCriteriaId: criterionId, DictionaryKey }): Template[] =>
    (TEXTS[DictionaryKey] ?? []).map((CommentContent, index) => ({
      criterionId,
      CommentTemplateId: guid(criterionId, 'template', index),
      CommentContent,
      ...(index > 0 && { IsFavorite: index === 2 ? 1 : 0 }),
    })),
  ),
);

/**
 * Takes off criterionId, which serves only to filter the list here.
 */
function reply({ criterionId, ...template }: Template) {
  return template;
}

templates.get(`${PATH}/CommentCriteria/:id`, (c) => {
  const id = c.req.param('id');
  const all = templatesOf(c.var.school);
  // An unknown criterion gives an empty list, not a 404.
  return c.json(all.filter(({ criterionId }) => criterionId === id).map(reply));
});

/**
 * Refuses the empty text, but a single space passes.
 */
const commentContent = pipe(string(), minLength(1));
const Added = strictObject({
  model: strictObject({
    CommentCriteriaId: string(),
    commentContent,
    userId: optional(string()),
  }),
  returnRecord: literal(true),
});
templates.post(PATH, async (c) => {
  const { model } = await bodyOf(c, Added);
  const all = templatesOf(c.var.school);
  // The id is made from the length before the push. As the list only grows, no two added templates
  // share a length.
  const added: Template = {
    criterionId: model.CommentCriteriaId,
    CommentTemplateId: guid(model.CommentCriteriaId, 'own template', all.length),
    CommentContent: model.commentContent,
    IsFavorite: false,
  };
  all.push(added);
  return c.json(reply(added));
});

const Changed = strictObject({
  model: strictObject({
    CommentTemplateId: string(),
    commentContent,
    Created: string(),
    CreatedBy: optional(string()),
    Modified: string(),
    ModifiedBy: optional(string()),
  }),
  returnRecord: literal(true),
});
templates.put(PATH, async (c) => {
  const { model } = await bodyOf(c, Changed);
  // Throws for an unknown id before anything is changed.
  const template = find(templatesOf(c.var.school), model.CommentTemplateId);
  template.CommentContent = model.commentContent;
  return c.json(reply(template));
});

const Favourite = strictObject({ commentTemplateId: string(), isFavorite: boolean() });
templates.put(`${PATH}/Favorite/:id`, async (c) => {
  const { isFavorite } = await bodyOf(c, Favourite);
  // From here on the mark is a boolean, even where the list began with a number or without one.
  find(templatesOf(c.var.school), c.req.param('id')).IsFavorite = isFavorite;
  return c.json(true);
});

function find(all: Template[], id: string): Template {
  const found = all.find(({ CommentTemplateId }) => CommentTemplateId === id);
  if (!found) throw refusal(404, `No template "${id}"`);
  return found;
}
