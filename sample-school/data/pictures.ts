/*
 * Gives out addresses of pictures and draws the pictures themselves as SVG text. An address holds
 * just a motif and a key, and the drawing picks its colours from that key, so no image has to be
 * stored. The drawing functions return bare shapes for a field of 100 by 100, which drawPicture
 * wraps and lays over a ground colour.
 */
import { pick } from './chance';

/**
 * One list for two uses: the Face type comes from it, and drawPicture checks motifs against it at
 * run time.
 */
const FACES = ['girl', 'boy', 'woman', 'man'] as const;
type Face = (typeof FACES)[number];
type Motif = Face | 'school' | 'photo' | 'meal';

const GROUNDS = ['#ffe0b2', '#c8e6c9', '#bbdefb', '#f8bbd0', '#e1bee7', '#fff59d', '#b2dfdb'];
const SKINS = ['#f6cfae', '#f2c19c', '#e8b08a'];
const HAIRS = ['#2b2320', '#3b2a22', '#4e342e'];
const SHIRTS = ['#ef5350', '#42a5f5', '#66bb6a', '#ffa726', '#ab47bc', '#26a69a'];

/** The address of a picture. The sample draws it when it is asked for, the same for the same key. */
export function picture(motif: Motif, key: string): string {
  return `/sample/pictures/${motif}/${key}.svg`;
}

/**
 * Takes any text as motif. What is neither a face nor a meal becomes a playground, so "school" and
 * "photo" share that drawing. The key only steers the picks and does not appear in the markup.
 */
export function drawPicture(motif: string, key: string): string {
  const ground = pick(GROUNDS, key, 'ground');
  const content = FACES.includes(motif as Face)
    ? face(motif as Face, key)
    : motif === 'meal'
      ? plate(key)
      : playground(key);
  // SVG paints in the order of the text, so the ground must stand before the content.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100" width="400" height="400"><rect width="100" height="100" fill="${ground}"/>${content}</svg>`;
}

function face(motif: Face, key: string): string {
  const skin = pick(SKINS, key, 'skin');
  const hair = pick(HAIRS, key, 'hair');
  const shirt = pick(SHIRTS, key, 'shirt');
  // When this is false, the first entry below is false too; the filter drops it, or join would
  // write the word "false" into the picture.
  const isLong = motif === 'girl' || motif === 'woman';
  const isChild = motif === 'girl' || motif === 'boy';
  // The order is the layering: long hair lies behind the shirt and face, while the fringe, eyes
  // and mouth come after the face and stay visible.
  return [
    isLong && `<path d="M24 48a26 28 0 0 1 52 0v26H24z" fill="${hair}"/>`,
    `<path d="M18 100a32 24 0 0 1 64 0z" fill="${shirt}"/>`,
    `<rect x="43" y="62" width="14" height="18" rx="7" fill="${skin}"/>`,
    `<ellipse cx="50" cy="50" rx="${isChild ? 22 : 20}" ry="23" fill="${skin}"/>`,
    `<path d="M27 46a23 24 0 0 1 46 0q-14-2-21-11-8 10-25 11z" fill="${hair}"/>`,
    `<circle cx="42" cy="52" r="2.4"/><circle cx="58" cy="52" r="2.4"/>`,
    `<path d="M43 61q7 6 14 0" fill="none" stroke="#b5483c" stroke-width="2" stroke-linecap="round"/>`,
  ]
    .filter(Boolean)
    .join('');
}

/**
 * Its first rectangle covers the whole field, so the ground colour of drawPicture does not show.
 * Roof and slide have their own key words and can differ in colour.
 */
function playground(key: string): string {
  return [
    '<rect width="100" height="100" fill="#b3e5fc"/><circle cx="80" cy="18" r="9" fill="#ffd54f"/>',
    '<path d="M0 66q30-14 60 0t40-4v38H0z" fill="#81c784"/>',
    `<path d="M14 40h34v30H14z" fill="#fff3e0"/><path d="M10 42l21-18 21 18z" fill="${pick(SHIRTS, key, 'roof')}"/>`,
    '<path d="M27 54h9v16h-9z" fill="#8d6e63"/>',
    `<path d="M64 78l18-26" stroke="${pick(SHIRTS, key, 'slide')}" stroke-width="5" stroke-linecap="round"/><path d="M82 52v26" stroke="#795548" stroke-width="3"/>`,
  ].join('');
}

/**
 * Only the colour of one dish depends on the key; the rest of the plate is fixed.
 */
function plate(key: string): string {
  return [
    '<circle cx="50" cy="50" r="38" fill="#fff"/><circle cx="50" cy="50" r="28" fill="#eceff1"/>',
    '<path d="M26 52a24 20 0 0 1 34-22l-6 44a24 22 0 0 1-28-22z" fill="#fffde7"/>',
    `<ellipse cx="64" cy="42" rx="11" ry="8" fill="${pick(SHIRTS, key, 'dish')}"/>`,
    '<circle cx="62" cy="62" r="8" fill="#8d6e63"/><circle cx="70" cy="58" r="6" fill="#66bb6a"/>',
  ].join('');
}
