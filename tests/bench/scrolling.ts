import type { Locator } from '@playwright/test';

interface TraceEvent {
  name: string;
  /** Microseconds of the processor's own time: what else runs on this machine doesn't count. */
  tdur?: number;
  pid: number;
  tid: number;
  args: { name?: string };
}

/** Milliseconds of the longest piece of work that holds up the page while a finger scrolls it. */
export async function longestWorkOnScroll(list: Locator): Promise<number> {
  const page = list.page();
  const browser = page.context().browser();
  const finger = await page.context().newCDPSession(page);
  const { x = 0, y = 0 } = (await list.boundingBox()) ?? {};
  await browser?.startTracing(page, { categories: ['disabled-by-default-devtools.timeline'] });
  await finger.send('Input.synthesizeScrollGesture', { x, y, yDistance: -6000, speed: 3000 });
  const { traceEvents } = JSON.parse(String(await browser?.stopTracing())) as {
    traceEvents: TraceEvent[];
  };
  const threadOf = ({ pid, tid }: TraceEvent) => `${pid} ${tid}`;
  const pages = traceEvents.filter(({ args }) => args.name === 'CrRendererMain').map(threadOf);
  const work = traceEvents.filter(
    (event) => event.name === 'RunTask' && pages.includes(threadOf(event)),
  );
  return Math.max(...work.map(({ tdur = 0 }) => tdur)) / 1000;
}
