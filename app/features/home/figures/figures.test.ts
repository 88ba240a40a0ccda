/*
 * Checks how raw statistics become the texts and shares on the tiles. The cases give the functions
 * partial records, as the service may leave fields out, and pin down that missing numbers count as
 * zero. The expected texts are those the user reads, so a change of wording has to be made here
 * too.
 */
import { expect, test } from 'vitest';
import {
  attendanceTile,
  leaveTile,
  medicineTile,
  messagesTile,
  missingFaces,
  postTexts,
  taskSentence,
} from './summaries';

/**
 * Yields "0.png", "1.png" and so on, distinct values that also serve as ids for the children
 * below.
 */
const photos = (count: number) => Array.from({ length: count }, (_, index) => `${index}.png`);
const children = (count: number) => photos(count).map((StudentId) => ({ StudentId }));

// A row holds a name for the title, the tile, then total, share, done and status. In the second
// row, 25 children less 1 on leave make 24, and 18 of these in school give 0.75. An empty record
// must give a share of 0 and not be done, though nothing is left to do. With 1 of 3 medicines not
// accepted and 2 not taken, the share is 0 and the status speaks of acceptance first.
test.each([
  ['attendance', attendanceTile({}), 0, 0, false, 'Chưa có dữ liệu'],
  [
    'attendance',
    attendanceTile({ TotalStudent: 25, LeaveRequest: 1, NotCheckedIn: 6, TotalInSchool: 18 }),
    ...([24, 0.75, false, '6 chưa điểm danh'] as const),
  ],
  [
    'attendance',
    attendanceTile({ TotalStudent: 24, TotalInSchool: 24 }),
    ...([24, 1, true, 'Đã hoàn thành'] as const),
  ],
  ['leave', leaveTile({}), 0, 0, false, 'Không có đơn'],
  [
    'leave',
    leaveTile({ RequestTotal: 4, RequestNotConfirm: 2 }),
    ...([4, 0.5, false, '2 chưa xác nhận'] as const),
  ],
  ['leave', leaveTile({ RequestTotal: 4 }), 4, 1, true, 'Đã xác nhận'],
  ['messages', messagesTile({}, ''), 0, 0, false, 'Không có tin nhắn'],
  [
    'messages',
    messagesTile({ TotalMessage: 4, TotalNoReply: 3 }, 'chưa trả lời'),
    ...([4, 0.25, false, '3 chưa trả lời'] as const),
  ],
  ['medicine', medicineTile({}), 0, 0, false, 'Không có đơn'],
  [
    'medicine',
    medicineTile({ Total: 3, TotalNotApprove: 1, TotalHaveNotTakeMedicine: 2 }),
    ...([3, 0, false, '1 chưa tiếp nhận'] as const),
  ],
  [
    'medicine',
    medicineTile({ Total: 4, TotalHaveNotTakeMedicine: 1 }),
    ...([4, 0.75, false, '1 chưa dùng thuốc'] as const),
  ],
  ['medicine', medicineTile({ Total: 4 }), 4, 1, true, 'Đã dùng thuốc'],
])('%s: %o', (_, tile, total, share, done, status) => {
  // Matches a part of the tile, so fields such as photos may differ without failing these rows.
  expect(tile).toMatchObject({ total, share, done, status });
});

// Six children with three photos give three empty strings at the end, so the number of places
// agrees with the number of people.
test('medicine has a place for every child, though only three photos come', () => {
  const stats = { MedicineMessageAvatars: photos(3), Students: children(6) };
  expect(medicineTile(stats)).toMatchObject({ photos: [...photos(3), '', '', ''], people: 6 });
});

test('a task is told as what is left, or as done', () => {
  // What is left is 25 less 3, and the task is put in lower case inside the sentence.
  expect(taskSentence(3, 25, 'Đánh giá', 'bé')).toBe('Còn 22/25 bé chưa đánh giá');
  expect(taskSentence(25, 25, 'Đánh giá', 'bé')).toBe('Đã hoàn thành đánh giá 25/25 bé');
  // Nothing done of nothing is not told as finished, although both numbers are equal.
  expect(taskSentence(0, 0, 'Đánh giá', 'bé')).toBe('Còn 0/0 bé chưa đánh giá');
});

test('posts are counted, also those that the service says nothing about', () => {
  // Images and videos are added up, 3 and 2 making 5. The groups for reactions and waiting posts
  // are left out on purpose and must read as zeros.
  const TeachersPostPhotos = { TotalPost: 4, TotalImage: 3, TotalVideo: 2 };
  expect(postTexts({ TeachersPostPhotos })).toMatchObject({
    amount: '4 bài đăng, 5 ảnh/video',
    reactions: '0 lượt thích, 0 phản hồi',
    waiting: '0 bài đăng chờ phê duyệt',
  });
});

test('nothing is said of faces when none is missing or nobody is there', () => {
  expect(missingFaces({ TotalStudentNotSetupFace: 3, TotalStudent: 25 })).toBeTruthy();
  expect(missingFaces({ TotalStudentNotSetupFace: 0, TotalStudent: 25 })).toBeUndefined();
  // Without a total nobody is known to be there, so the 3 missing faces alone call for no
  // reminder.
  expect(missingFaces({ TotalStudentNotSetupFace: 3 })).toBeUndefined();
});
