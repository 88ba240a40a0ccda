// All shared components in the three looks, for authors and for the browser tests. Served by the
// development server only: /gallery.html?area=newer&show=dates
import '#ui/base.css';
import { observer } from 'mobx-react-lite';
import { type ComponentType, Fragment } from 'react';
import { createRoot } from 'react-dom/client';
import { loadFont } from '#ui/font.ts';
import { Layers } from '#ui/layers.ts';
import { guardTaps } from '#ui/moved.ts';

/** What a folder of components shows of itself, in its file `examples.tsx`. */
export interface Examples {
  /**
   * The key serves as heading, label and React key of the example, so it has to tell the examples
   * of a folder apart.
   */
  examples: Record<string, ComponentType<{ layers: Layers }>>;
}

const areas = ['classic', 'newer', 'branch'];
const query = new URLSearchParams(location.search);
const area = query.get('area') ?? 'classic';
// Set before the first drawing, so the styles of the chosen look apply from the start.
document.documentElement.dataset.area = area;

/**
 * Vite gathers the files by the pattern, so a new folder with an `examples.tsx` turns up without
 * being listed here. Being eager, they are loaded before the next line reads them.
 */
const modules = import.meta.glob<Examples>('../ui/*/examples.tsx', { eager: true });
/**
 * The folder gives the name: '../ui/dates/examples.tsx' becomes `dates`, which is also what `show`
 * in the address is compared with.
 */
const sections = Object.entries(modules).map(([path, module]) => ({
  name: path.split('/').at(-2) ?? path,
  examples: Object.entries(module.examples),
}));

/**
 * One stack for all examples: what any of them opens is drawn once, at the end of the page, and
 * `guardTaps` watches the same stack.
 */
const layers = new Layers();

/**
 * As an observer it draws again when a layer is opened or closed; without that the stack would
 * change unseen.
 */
const Gallery = observer(() => (
  <main style={{ height: '100%', overflow: 'auto', padding: 16, boxSizing: 'border-box' }}>
    <nav style={{ display: 'flex', flexWrap: 'wrap', columnGap: 16 }}>
      {areas.map((name) => (
        <a key={name} href={`?area=${name}`}>
          {name}
        </a>
      ))}
      {sections.map(({ name }) => (
        <a key={name} href={`?area=${area}&show=${name}`}>
          {name}
        </a>
      ))}
    </nav>
    {sections
      .filter(({ name }) => (query.get('show') ?? name) === name)
      .map(({ name, examples }) => (
        <section key={name} aria-label={name}>
          {examples.map(([title, Example]) => (
            <article key={title} aria-label={title} style={{ margin: '16px 0' }}>
              <h2 style={{ fontSize: 14 }}>{title}</h2>
              <Example layers={layers} />
            </article>
          ))}
        </section>
      ))}
    {layers.stack.map((layer) => (
      <Fragment key={layer.id}>{layer.content}</Fragment>
    ))}
  </main>
));

void loadFont(() => false);
const root = document.getElementById('root');
if (root) {
  guardTaps(root, layers);
  createRoot(root).render(<Gallery />);
}
