/*
 * Spells out how candidates become children on a photo, using short texts in place of replies from
 * the service. `candidates` turns such a text into the flat list that `matchFaces` cuts into
 * threes, and `found` writes the outcome back as text with a star for the best of a face. The last
 * test feeds the same matches to `keepMatches`.
 */
import { describe, expect, test } from 'vitest';
import { keepMatches, matchFaces } from './match-faces';

/** "An 90, Bo 80" is the candidates of a photo; three of them make a face. */
const candidates = (text: string) =>
  text.split(', ').flatMap((one) => {
    const [id = '', conf] = one.split(' ');
    // An empty text yields no candidates at all, which the case "nobody" relies on.
    return id ? [{ id, name: id, conf: Number(conf) }] : [];
  });

/** Who was found, face by face; the likeliest of a face is marked with a star. */
const found = (matches: ReturnType<typeof matchFaces>) =>
  matches.map(({ candidate, isBest }) => candidate.id + (isBest ? '*' : '')).join(' ');

describe('the children on a photo', () => {
  // Each row has a name, the photo and the expected outcome. In "the third is compared with
  // whoever stands before it", Bo is 10.5 behind An and leaves; Chi moves up, is then 11 behind An
  // and leaves as well.
  test.each([
    ['nobody', '', ''],
    ['40 is enough, less is not', 'An 40, Bo 39.99, Chi 10', 'An*'],
    [
      'a face that resembles nobody is no face',
      'An 39, Bo 20, Chi 10, Dan 90, Em 30, Gia 2',
      'Dan*',
    ],
    ['10 points behind stays, more goes', 'An 90, Bo 80, Chi 69.5', 'An* Bo'],
    ['the third is compared with whoever stands before it', 'An 90, Bo 79.5, Chi 79', 'An*'],
    ['a child twice on one face', 'An 90, An 88, Bo 85', 'An* Bo'],
    [
      'the better face keeps the child, the other one its next',
      'An 85, Bo 80, Chi 20, An 92, Dan 50, Em 2',
      'Bo* An*',
    ],
    ['with equal scores the earlier face', 'An 90, Bo 20, Chi 2, An 90, Dan 85, Em 2', 'An* Dan*'],
    [
      'the same child best on three faces',
      'An 70, x 1, y 1, An 90, x 1, y 1, An 80, x 1, y 1',
      'An*',
    ],
    [
      'a child found on one face is second on no other',
      'An 90, Bo 85, Chi 82, Bo 95, An 90, x 1',
      'An* Chi Bo*',
    ],
    [
      'faces are counted by place, also after a weak one',
      'An 90, x 1, y 1, Bo 90, Chi 89, z 1',
      'An* Bo* Chi',
    ],
    ['an unfinished last face', 'An 90, x 1, y 1, Bo 80', 'An* Bo*'],
  ])('%s', (_, photo, expected) => {
    expect(found(matchFaces(candidates(photo)))).toBe(expected);
  });

  test('each match still knows everybody whom its face may show', () => {
    const [match] = matchFaces(candidates('An 90, Bo 60, Chi 20'));
    // Bo is 30 behind An and so no match, but can still be offered for the face. Chi is below 40
    // and appears in neither.
    expect(match?.faceCandidates.map(({ id }) => id)).toEqual(['An', 'Bo']);
  });

  test('when the likeliest child is left out, the next one of the face takes its place', () => {
    const matches = matchFaces(candidates('An 90, Bo 89, Chi 88, Dan 80, x 1, y 1'));
    const without = (...ids: string[]) =>
      found(keepMatches(matches, ({ candidate }) => !ids.includes(candidate.id)));
    expect(without('An')).toBe('Bo* Chi Dan*');
    // The star passes from An to Bo to Chi, as each is left out in turn. Dan is on a face of its
    // own and keeps its star.
    expect(without('An', 'Bo')).toBe('Chi* Dan*');
    expect(without('Bo', 'Dan')).toBe('An* Chi');
  });
});
