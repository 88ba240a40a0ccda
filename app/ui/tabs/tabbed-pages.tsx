import { Tabs } from '@base-ui/react/tabs';
import { type Key, useLayoutEffect, useRef } from 'react';
import { type SwipePage, SwipePages } from './swipe-pages';
import styles from './tabbed-pages.module.css';

interface TabbedPage<Value> extends SwipePage<Value> {
  /** A figure of the page may stand on a second line. */
  label: string;
}

interface TabbedPagesProps<Value> {
  /** Names the row of tabs for those who don't see it. */
  label: string;
  pages: readonly TabbedPage<Value>[];
  value: Value;
  /** Another page was chosen, by its tab or by a swipe. */
  onChange: (value: Value) => void;
  /** Told of taps on tabs alone. */
  onTap?: (value: Value) => void;
  /** A line below the chosen tab, or a pill around each one. */
  look?: 'line' | 'pills';
}

/** Tabs over the pages that they choose. It fills its place; each page scrolls by itself. */
export function TabbedPages<Value extends Key>({
  label,
  pages,
  value,
  onChange,
  onTap,
  look = 'line',
}: TabbedPagesProps<Value>) {
  const tabs = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    const list = tabs.current;
    list?.toggleAttribute('data-long', list.scrollWidth > list.clientWidth);
  });

  useLayoutEffect(() => {
    const tab = tabs.current?.querySelector<HTMLElement>('[aria-selected="true"]');
    if (!tabs.current || !tab) return;
    const left = tab.offsetLeft - (tabs.current.clientWidth - tab.offsetWidth) / 2;
    tabs.current.scrollTo({ left });
  }, [value]);

  return (
    <Tabs.Root
      className={styles.place}
      value={value}
      onValueChange={(chosen: Value) => {
        onChange(chosen);
        onTap?.(chosen);
      }}
    >
      <Tabs.List ref={tabs} className={styles.tabs} data-look={look} aria-label={label}>
        {pages.map((page) => (
          <Tabs.Tab key={page.value} value={page.value} className={styles.tab}>
            {page.label}
          </Tabs.Tab>
        ))}
      </Tabs.List>
      <SwipePages
        value={value}
        onChange={onChange}
        pages={pages.map((page) => ({
          value: page.value,
          // A page that is swiped away shows until it is out of sight.
          content: (
            <Tabs.Panel value={page.value} className={styles.panel} keepMounted hidden={false}>
              {page.content}
            </Tabs.Panel>
          ),
        }))}
      />
    </Tabs.Root>
  );
}
