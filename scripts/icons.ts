// Writes what the app needs to know of its icons and illustrations. All icons go into one drawing,
// so that none costs any script.
import { readdirSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import * as lucide from 'lucide-react';
import { createElement } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { icons } from '#ui/icons/icons.ts';

const folder = fileURLToPath(new URL('../app/ui/icons/', import.meta.url));

/** The files and what stands in them. */
export function iconFiles(): Record<string, string> {
  return {
    [`${folder}icons.svg`]: drawIcons(),
    [`${folder}illustration-names.ts`]: nameIllustrations(),
  };
}

function drawIcons(): string {
  const symbols = Object.entries(icons)
    // Equal drawings beside each other compress to next to nothing.
    .sort(([, a], [, b]) => a.localeCompare(b, 'en'))
    .map(([name, look]) => drawIcon(name, look));
  // Browsers would lay out all of them, though each shows only where it is used.
  return `<svg xmlns="http://www.w3.org/2000/svg" display="none">\n${symbols.join('\n')}\n</svg>\n`;
}

function drawIcon(name: string, look: string): string {
  const [drawing, ...words] = look.split(' ');
  const filled = words.includes('filled');
  const token = words.find((word) => word !== 'filled');
  const icon = lucide.icons[drawing as keyof typeof lucide.icons];
  if (!icon) throw new Error(`${name}: lucide has no ${drawing}`);
  const drawn = renderToStaticMarkup(createElement(icon)).replace(/^<svg[^>]*>|<\/svg>$/g, '');
  const shapes = filled ? drawn : joinLines(drawn);
  const colour = token ? `var(--${token})` : 'currentColor';
  const fill = filled ? ` fill="${colour}"` : '';
  return `<symbol id="${name}" viewBox="0 0 24 24" stroke="${colour}"${fill}>${shapes}</symbol>`;
}

/** One path for all lines of an icon: a browser reads half as many elements at each start. */
function joinLines(shapes: string): string {
  const lines: string[] = [];
  const others = shapes.replace(/<path d="([^"]+)"><\/path>/g, (_, line: string) => {
    // The first step of a path counts from the corner, also when it is written as a relative one.
    lines.push(
      line
        .replace(/^m(-?\d*\.?\d+)[ ,]?(-?\d*\.?\d+)(?=[ ,\d.-])[ ,]?/, 'M$1 $2l')
        .replace(/^m/, 'M'),
    );
    return '';
  });
  return `${lines.length > 0 ? `<path d="${lines.join('')}"/>` : ''}${others}`;
}

function nameIllustrations(): string {
  const names = readdirSync(`${folder}illustrations`).sort();
  const union = names.map((file) => `\n  | '${file.replace('.svg', '')}'`).join('');
  return `// Written by \`npm run icons\` from the folder illustrations/.\nexport type IllustrationName =${union};\n`;
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  for (const [file, text] of Object.entries(iconFiles())) writeFileSync(file, text);
}
