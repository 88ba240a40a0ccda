// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { AttendanceStatus } from '../records';
import { AttendanceMonth } from './attendance-month';

test('who was absent in one class and present in another was at school that day', () => {
  const day = new Date();
  const { absent, attended } = AttendanceStatus;
  // Absent comes first on purpose: the month falls back to a day's first record, so this order
  // passes only if being present outranks it.
  const records = [absent, attended].map((status) => ({ day, status }));
  render(<AttendanceMonth month={day} onMonth={() => {}} records={records} />);
  expect(screen.getByRole('button', { name: /Đi học/ })).toBeDefined();
});
