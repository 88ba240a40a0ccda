/*
 * Maps a title to a function that renders sample states of a component, in the shape that the
 * gallery's `Examples` type asks for. The data is fixed and leans towards the edges: a very long
 * class name, segments of 5 in 1000, and a class without name or total, which reads 0 and has an
 * empty bar.
 */
import type { Examples } from '#gallery/main.tsx';
import { ProgressBar } from '../basics/progress-bar';
import { AvatarStack } from './avatar-stack';
import { ClassBars } from './class-bars';

/**
 * Two photos fit the room for three. Of five, three show, followed by an icon; with 128 people the
 * rest is told as +125.
 */
export const examples: Examples['examples'] = {
  'Row of avatars': () => (
    <>
      <AvatarStack photos={['', '']} />
      <br />
      <AvatarStack photos={['', '', '', '', '']} />
      <br />
      <AvatarStack photos={['', '', '', '', '']} people={128} />
    </>
  ),
  // Covers a bar without numbers, one partly done, and one where more is done than the total.
  Progress: () => (
    <>
      <ProgressBar />
      <br />
      <ProgressBar done={7} total={30} />
      <br />
      <ProgressBar done={31} total={30} tone="waiting" />
    </>
  ),
  'Bars by class': () => (
    <ClassBars
      legend={[
        { label: 'Đi học', tone: 'present' },
        { label: 'Chưa điểm danh', tone: 'waiting' },
        { label: 'Không phép', tone: 'no-leave' },
      ]}
      empty="Không có dữ liệu"
      classes={[
        {
          id: '1',
          name: 'Mầm 1',
          photo: undefined,
          total: 30,
          segments: [
            { count: 21, tone: 'present' },
            { count: 8, tone: 'waiting' },
            { count: 1, tone: 'no-leave' },
          ],
        },
        {
          id: '2',
          name: 'Lớp mẫu giáo lớn chất lượng cao song ngữ Hoa Hướng Dương',
          photo: undefined,
          total: 1000,
          segments: [
            { count: 990, tone: 'present' },
            { count: 5, tone: 'waiting' },
            { count: 5, tone: 'no-leave' },
          ],
        },
        { id: '3', name: undefined, photo: undefined, total: undefined, segments: [] },
      ]}
    />
  ),
  'No classes': () => <ClassBars legend={[]} classes={[]} empty="Không có dữ liệu" />,
};
