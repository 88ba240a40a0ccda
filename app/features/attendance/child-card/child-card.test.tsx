// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { EAttendanceMethod } from '#session/records.ts';
import { controlsOf } from '../controls';
import { AttendanceStatus } from '../records';
import type { StudentAttendanceRow } from '../rows';
import { ChildCard, type ChildCardProps } from './child-card';

// Unmounts what a test has rendered. The queries search the whole page and `getByRole` throws on
// two matches, so a card left over would break the next test.
afterEach(cleanup);

const child: StudentAttendanceRow = {
  studentId: '1',
  fullName: 'Lê An',
  status: AttendanceStatus.notAttend,
};

/**
 * The controls are worked out from the plain unmarked child, even where `props` brings another
 * one. `props` is spread last, so whatever a test passes wins over the defaults.
 */
function show(area: ChildCardProps['area'], props: Partial<ChildCardProps> = {}) {
  const run = vi.fn();
  const method = EAttendanceMethod.noUseImage;
  render(
    <ChildCard
      child={child}
      area={area}
      controls={controlsOf(child, { area, method, dayType: 'normal' })}
      busy={false}
      showsClass={false}
      hidesHours={false}
      run={run}
      openOptions={() => {}}
      openPhoto={() => {}}
      {...props}
    />,
  );
  return run;
}

test.each(['classic', 'newer', 'branch'] as const)('in the %s area a tap marks', (area) => {
  const run = show(area);
  fireEvent.click(screen.getByRole('button', { name: 'Đi học' }));
  expect(run).toHaveBeenCalledWith('arrive', child);
});

test('while a child is being marked and right after it a second tap does nothing', () => {
  const run = show('newer', { busy: true });
  fireEvent.click(screen.getByRole('button', { name: 'Đi học' }));
  expect(run).not.toHaveBeenCalled();
  // The busy card still has its buttons and would be found by the query for none below.
  cleanup();
  show('newer', { outcome: { ...child, status: AttendanceStatus.attended } });
  expect(screen.queryByRole('button')).toBeNull();
  // The old buttons stay in the page under `aria-hidden` to keep their place. Queries by role skip
  // them, but queries by text don't, so without `ignore` the same words would match twice.
  expect(screen.getByText('Đi học', { ignore: '[aria-hidden] *' })).toBeDefined();
});

test('a request for leave names its day, unless that is today', () => {
  const ask = (day: Date) => ({ studentLeaveRequestId: '1', startDate: day, endDate: day });
  show('newer', { child: { ...child, ...ask(new Date()) } });
  expect(screen.queryByText(/Nghỉ ngày/)).toBeNull();
  // Months count from zero, so 9 is October.
  show('newer', { child: { ...child, ...ask(new Date(2025, 9, 16)) } });
  expect(screen.getByText('Nghỉ ngày 16/10/2025')).toBeDefined();
});
