import { literal, strictObject, string } from 'valibot';
import { endpoints, queryOf } from '../service/endpoints';

/** The children of a class and their records. */
export const students = endpoints();

const PATH = '/apis/g1/kids/teacher-mobile/Students';

students.get(PATH, (c) => {
  const { classroomId } = queryOf(c, strictObject({ classroomId: string(), take: literal('-1') }));
  return c.json(c.var.school.childrenOf(classroomId).map(({ Family, ...child }) => child));
});

students.get(`${PATH}/edit/:id`, (c) => {
  const { Family, ...child } = c.var.school.child(c.req.param('id'));
  return c.json(child);
});
