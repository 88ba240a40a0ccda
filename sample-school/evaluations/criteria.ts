import { guid } from '../data/chance';

/** From the lowest to the highest. */
const LEVELS = ['Cần cố gắng', 'Đạt một phần', 'Đạt', 'Vượt mong đợi so với độ tuổi của bé'];

/** As the school has typed them: groups of very different size, texts of any length. */
const GROUPS: Record<string, string[]> = {
  'Phát triển thể chất': [
    'Đi, chạy, nhảy vững vàng',
    'Tự xúc ăn, tự rửa tay trước khi ăn và sau khi đi vệ sinh, biết lau miệng và cất bát đúng chỗ mà không cần cô nhắc',
    'Ngủ đủ giấc',
  ],
  'Phát triển nhận thức': ['Nhận biết màu sắc, hình khối', 'Đếm và so sánh trong phạm vi 10'],
  'Phát triển ngôn ngữ': ['Kể lại được câu chuyện ngắn', 'Nói trọn câu', 'Lắng nghe cô và bạn'],
  'Tình cảm và kỹ năng xã hội': ['Chào hỏi lễ phép', 'Chia sẻ đồ chơi với bạn'],
  'Thẩm mỹ': ['Hát, vận động theo nhạc'],
};

export function makeLevels(schoolId: string) {
  return LEVELS.map((EvaluationLevelName, index) => ({
    EvaluationLevelId: guid(schoolId, 'level', index),
    EvaluationLevelName,
    SortOrder: index + 1,
  }));
}

/** Groups and what stands in them, in one list and not in the order in which they are to show. */
export function makeCriteria(schoolId: string) {
  const names = Object.entries(GROUPS);
  const groups = names.map(([name], index) => ({
    EvaluationCriteriaId: guid(schoolId, 'criteria group', index),
    EvaluationCriteriaName: name,
    IsParent: true,
    ParentId: null,
    CriteriaSortOrder: index + 1,
  }));
  const criteria = names.flatMap(([, members], group) =>
    members.map((name, index) => ({
      EvaluationCriteriaId: guid(schoolId, 'criterion', group, index),
      EvaluationCriteriaName: name,
      IsParent: false,
      ParentId: guid(schoolId, 'criteria group', group).toUpperCase(),
      CriteriaSortOrder: members.length - index,
    })),
  );
  return [...groups.toReversed(), ...criteria];
}
