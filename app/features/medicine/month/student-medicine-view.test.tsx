// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { testApp } from '#test-app.ts';
import { startOfMonth } from '#text/dates.ts';
import { StudentMedicine } from './student-medicine';
import { StudentMedicineView } from './student-medicine-view';

test('the calendar shows the month of the title, however long ago', () => {
  const { app } = testApp();
  // Fourteen months back is a different year as well as a different month, so a calendar left at
  // today's month can't pass.
  const month = startOfMonth(new Date(), -14);
  // Nothing is loaded here: the month alone has to set both the title and the grid's name.
  const medicine = new StudentMedicine(app, { student: { studentId: 'a' }, month });
  render(<StudentMedicineView medicine={medicine} />);
  const title = `Tháng ${month.getMonth() + 1}/${month.getFullYear()}`;
  expect(screen.getByText(title)).toBeTruthy();
  expect(screen.getByRole('grid', { name: title })).toBeTruthy();
});
