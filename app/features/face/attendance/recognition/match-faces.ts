import { LOWEST_SCORE } from '../../recognise';

/** Whom the face service takes a face for. */
export interface Candidate {
  /** The child's, as in the school service. */
  id: string;
  name: string;
  /** How sure the service is, up to 100. */
  conf: number;
}

export interface FaceMatch<Student = undefined> {
  candidate: Candidate;
  student: Student;
  /** Whether this is the likeliest child of its face. */
  isBest: boolean;
  /** Everybody whom the face may show, the likeliest first. */
  faceCandidates: readonly Candidate[];
}

const CANDIDATES_PER_FACE = 3;
const WIDEST_GAP = 10;

/** Finds out who is on a photo: a child is on one face only, and a far less likely one on none. */
export function matchFaces(candidates: readonly Candidate[]): FaceMatch[] {
  const faces = groupByFace(candidates);
  return settle(faces).flatMap((left, face) =>
    left.map((candidate, rank) => ({
      candidate,
      student: undefined,
      isBest: rank === 0,
      faceCandidates: faces[face] ?? [],
    })),
  );
}

/** The service names the candidates of all faces in one list, three for each. */
function groupByFace(candidates: readonly Candidate[]): Candidate[][] {
  const faces: Candidate[][] = [];
  for (let start = 0; start < candidates.length; start += CANDIDATES_PER_FACE) {
    const face: Candidate[] = [];
    for (const candidate of candidates.slice(start, start + CANDIDATES_PER_FACE)) {
      const isNew = !face.some(({ id }) => id === candidate.id);
      if (isNew && candidate.conf >= LOWEST_SCORE) face.push(candidate);
    }
    if (face.length > 0) faces.push(face);
  }
  return faces;
}

/** Rank by rank: each child stays with the face that resembles it most. */
function settle(groups: readonly Candidate[][]): Candidate[][] {
  let faces = groups.map((group) => [...group]);
  for (let rank = 0; rank < CANDIDATES_PER_FACE; rank++) {
    // Whoever moves up to this rank has to stand the same test.
    for (let removed = true; removed; ) {
      const leaving = unfit(faces, rank);
      faces = faces.map((face) => face.filter((candidate) => !leaving.has(candidate)));
      removed = leaving.size > 0;
    }
    const settled = new Set(faces.map((face) => face[rank]?.id));
    faces = faces.map((face) => face.filter(({ id }, index) => index <= rank || !settled.has(id)));
  }
  return faces;
}

function unfit(faces: readonly Candidate[][], rank: number): Set<Candidate> {
  const leaving = new Set<Candidate>();
  const winners = new Map<string, Candidate>();
  for (const face of faces) {
    const candidate = face[rank];
    if (!candidate) continue;
    const before = face[rank - 1];
    const winner = winners.get(candidate.id);
    if (before && before.conf - candidate.conf > WIDEST_GAP) leaving.add(candidate);
    else if (winner && winner.conf >= candidate.conf) leaving.add(candidate);
    else {
      if (winner) leaving.add(winner);
      winners.set(candidate.id, candidate);
    }
  }
  return leaving;
}

/** Leaves some out. When a face loses its likeliest child, the next one takes that place. */
export function keepMatches<Student>(
  matches: readonly FaceMatch<Student>[],
  isKept: (match: FaceMatch<Student>) => boolean,
): FaceMatch<Student>[] {
  const kept: FaceMatch<Student>[] = [];
  let inherits = false;
  for (const match of matches) {
    const isBest: boolean = match.isBest || inherits;
    const stays = isKept(match);
    if (stays) kept.push({ ...match, isBest });
    inherits = isBest && !stays;
  }
  return kept;
}
