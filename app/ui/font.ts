import latin from '@fontsource-variable/inter/files/inter-latin-wght-normal.woff2?url';
import vietnamese from '@fontsource-variable/inter/files/inter-vietnamese-wght-normal.woff2?url';

const LATIN =
  'U+0000-00FF, U+0131, U+0152-0153, U+02BB-02BC, U+02C6, U+02DA, U+02DC, U+2000-206F, U+20AC, ' +
  'U+2122, U+2191, U+2193, U+2212, U+2215';
const VIETNAMESE =
  'U+0102-0103, U+0110-0111, U+0128-0129, U+0168-0169, U+01A0-01A1, U+01AF-01B0, U+0300-0301, ' +
  'U+0303-0304, U+0308-0309, U+0323, U+0329, U+1EA0-1EF9, U+20AB';

/**
 * Inter comes in two files. With only one of them a word would mix its letters with the phone's own,
 * and later ones would move what shows already. So a first visit keeps the phone's letters; the next
 * one has these from the cache.
 */
export async function loadFont(isShowing: () => boolean) {
  const part = (file: string, unicodeRange: string) =>
    new FontFace('Inter', `url(${file})`, { weight: '100 900', unicodeRange }).load();
  const parts = await Promise.all([part(latin, LATIN), part(vietnamese, VIETNAMESE)]);
  if (isShowing()) return;
  for (const one of parts) document.fonts.add(one);
}
