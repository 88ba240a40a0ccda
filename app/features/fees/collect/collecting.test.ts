/*
 * Tests the taking of fees from the choice on a child's page to what the sample school has in its
 * books. `openChild` sets up the app, a fitting child and a way to open forms; many tests then add
 * faults to the school, submit, and compare the result and the toast with the payments booked. The
 * thread through them is that a payment must be booked once, even if its answer is lost, it is
 * tried again or a second window joins in. A fault is used up by one request unless `times` says
 * otherwise, so the order in which faults are added matters.
 */
import { expect, test, vi } from 'vitest';
import { fetchFeePeriods } from '#features/home/figures/requests.ts';
import { testApp } from '#test-app.ts';
import { type Bill, billsOf } from '../../../../sample-school/fees/fee-book';
import { ChildPeriods } from '../child/child-periods';
import { Correction } from '../history/correction';
import { MonthFees } from '../month/month-fees';
import { keepName, nameOf } from '../payment/open-payments';
import { PaymentWay } from '../payment/payment-way';
import { EPaymentMethod, type StudentPeriodFee } from '../records';
import { fetchFeeMonth, fetchFeeStudents, fetchPaymentHistory } from '../requests';
import { CollectForm } from './collect-form';

const now = new Date('2025-10-15T08:00');
/**
 * The month in which `now` falls, so it matches the bills that are 0 months old.
 */
const MONTH = { month: 10, year: 2025 };

/** The page of a child who owes for this month, with a form for what is chosen there. */
async function openChild(wanted: (bills: Bill[]) => boolean, userName = 'manager') {
  const { app, school, signIn, openWindow } = testApp({ now: () => now, children: 60 });
  signIn(userName);
  // The bills must come from the school that the session is signed in to.
  const tenant = school.schools.find(({ id }) => id === app.session.tenantId) ?? school.schools[0];
  const bills = billsOf(tenant).filter(({ period }) => period.monthsAgo === 0);
  // The first child whose own bills of this month satisfy `wanted`.
  const child = tenant.children.find((one) => wanted(bills.filter((bill) => bill.child === one)));
  if (!child) throw new Error('No such child');
  const student = { studentId: child.StudentId };
  const page = new ChildPeriods(app, { student, ...MONTH });
  await page.start();
  const ofChild = bills.filter((bill) => bill.child === child);
  // Tests pass another window or another child's page here. The choice and the typed amount are
  // read when this is called, so they have to be set on the page beforehand.
  const openForm = async (window = app, { args, chosen, amount } = page) => {
    const query = { studentId: args.student.studentId, ...MONTH };
    const form = new CollectForm(window, { query, periods: chosen, typed: amount.typed });
    // Awaited here, unlike in the sheet, so that a submit straight afterwards has its way of
    // paying.
    await form.way.load();
    return form;
  };
  // Read from the school's books at each call, not from what the page has loaded.
  const payments = () => ofChild.flatMap((bill) => bill.payments);
  return { app, school, child, page, bills: ofChild, openForm, openWindow, payments };
}

/**
 * Nothing paid yet this month, and exactly `count` bills with something left. For 2, bills with
 * 500, 300 and 0 remaining fit; 500 and 0 do not.
 */
const owes = (count: number) => (bills: Bill[]) =>
  bills.every(({ payments }) => payments.length === 0) &&
  bills.filter(({ remaining }) => remaining > 0).length === count;

test('a month shows a child that is looked for in a folded group', async () => {
  const { app, child } = await openChild(owes(1));
  const month = new MonthFees(app, MONTH);
  await month.start();
  for (const group of month.groups) month.fold(group);
  // Makes sure that folding hid the students, so that the row found below is owed to the search.
  expect(month.rows.some(({ kind }) => kind === 'student')).toBe(false);
  month.search(child.FullName);
  const student = expect.objectContaining({ studentId: child.StudentId });
  expect(month.rows).toContainEqual({ kind: 'student', student });
});

test('a payment, a correction and a cancellation show in every list', async () => {
  const { app, child, page, openForm } = await openChild(owes(2));
  const { studentId } = page.args.student;

  // Reads the year, the month, the search and the child's page anew, checks that the first three
  // sums and the child's own agree, and returns what the child owes in this month and altogether.
  const owed = async () => {
    const [year] = await fetchFeePeriods(app.service, {} as never, new AbortController().signal);
    const month = await fetchFeeMonth(app.service, MONTH);
    const [found] = await fetchFeeStudents(app.service, child.FullName, { skip: 0, take: 20 });
    await page.refresh();
    const sum = (rows: readonly { totalRemainingAmount?: number | undefined }[]) =>
      rows.reduce((total, row) => total + (row.totalRemainingAmount ?? 0), 0);
    expect(year?.DataFeePeriod?.[0]?.TotalRemainingAmount).toBe(sum(month.students));
    expect(month.summary.TotalRemainingAmount).toBe(sum(month.students));
    const inMonth = month.students.find((one) => one.studentId === studentId);
    const periods = page.periods.value ?? [];
    const open = periods.reduce((total, one) => total + (one.TotalRemainingAmount ?? 0), 0);
    expect(inMonth?.totalRemainingAmount).toBe(open);
    // This may include other months, so it is compared with its own earlier value and not with
    // `open`.
    return { open, altogether: found?.totalRemainingAmount ?? 0 };
  };

  const before = await owed();
  // Everything open is chosen at first, so this leaves the second one out. A part of the sum can
  // be paid for a single period only.
  page.choose(page.chosen[1] as StudentPeriodFee);
  const [period] = page.chosen as [StudentPeriodFee];
  // The dot groups thousands: this is 100 000, which both sums below must fall by.
  page.amount.type('100.000');
  expect(await (await openForm()).submit()).toBe(true);
  expect(await owed()).toEqual({
    open: before.open - 100_000,
    altogether: before.altogether - 100_000,
  });

  const history = () =>
    fetchPaymentHistory(app.service, { studentId, feePeriodId: period.FeePeriodId });
  const [payment] = await history();
  // Nobody set a method, so transfer is the one a form starts with.
  expect(payment).toMatchObject({ PaymentAmount: 100_000, PaymentMethod: EPaymentMethod.transfer });
  const correction = new Correction(app, { studentId, period, payment: payment ?? {} });
  await correction.way.load();
  correction.way.setMethod(EPaymentMethod.cash);
  expect(await correction.submit()).toBe(true);
  expect(await history()).toMatchObject([{ PaymentMethod: EPaymentMethod.cash }]);

  // Not awaited yet, because it waits for the question that it has just opened. Closing the top
  // layer with true is the confirm button.
  const cancelled = page.cancel(page.periods.value?.[0] ?? {});
  app.layers.top?.close(true);
  await cancelled;
  expect(await owed()).toEqual(before);
  expect(await history()).toEqual([]);
  // The cancellation reset the page, so two periods are chosen again and the second has to be left
  // out anew. The typed 100.000 is gone too, and the amount is the full remainder.
  page.choose(page.chosen[1] as StudentPeriodFee);
  expect(page.amount.value).toBe(period.TotalRemainingAmount);
});

test('one period is paid with the sum and on the day that show, several in full', async () => {
  const { page, school, openForm } = await openChild(owes(2));
  // Kept before anything is chosen, as `page.chosen` changes with each choice and each refresh.
  const [first, second] = page.chosen as [StudentPeriodFee, StudentPeriodFee];
  const sent = () => school.log.at(-1)?.body;
  page.choose(second);
  const form = await openForm();
  // A comma starts the decimals, so this is sent as 1234.5.
  form.amount.type('1.234,5');
  // Months count from 0, so 9 is October, and the day is sent as local midnight without a zone.
  form.setDate(new Date(2025, 9, 3));
  form.way.setMethod(EPaymentMethod.cash);
  await form.submit();
  expect(sent()).toEqual({
    ListFeePeriodId: first.FeePeriodId,
    StudentId: page.args.student.studentId,
    FeeStudentIds: [first.FeeStudentId],
    PaymentAmount: 1234.5,
    PaymentMethod: '1',
    PaymentDate: '2025-10-03T00:00:00.000',
    BankAccount: null,
  });

  await page.refresh();
  // The form was submitted past the page, which therefore still leaves the second period out.
  // Choosing it again brings it back beside the first, which is only partly paid.
  page.choose(second);
  const both = await openForm();
  await both.submit();
  expect(sent()).toMatchObject({
    ListFeePeriodId: `${first.FeePeriodId};${second.FeePeriodId}`,
    FeeStudentIds: [first.FeeStudentId, second.FeeStudentId],
    PaymentMethod: '2',
    BankAccount: both.way.account?.Account,
  });
  // Several periods are sent without an amount. `toMatchObject` would let an extra one pass, hence
  // the separate check.
  expect(sent()).not.toHaveProperty('PaymentAmount');
  await page.refresh();
  // With nothing open any more, the sum collected is a number instead of undefined.
  expect([page.chosen, page.allCollected]).toEqual([[], expect.any(Number)]);
});

/**
 * Parts of request paths, by which faults pick their request and the log is searched.
 */
const PAY = 'PaymentV2';
const READ = 'StudentsDetailV2';

// Each row gives the faults, the result of every submit in turn, and the first toast. A cut answer
// still counts as success, since the payment is then found in the books.
test.each<
  [string, { path: string; status?: number; body?: unknown; cut?: boolean }[], boolean[], string]
>([
  ['answered', [], [true], 'success'],
  ['refused', [{ path: PAY, body: false }], [false, true], 'error'],
  ['refused by the gateway', [{ path: PAY, status: 502 }], [false, true], 'error'],
  ['done, but the answer was lost', [{ path: PAY, cut: true }], [true], 'success'],
  ['not known before', [{ path: READ, status: 503 }], [false, true], 'error'],
])('a payment is made once: %s', async (_case, faults, results, firstToast) => {
  const { app, school, openForm, payments } = await openChild(owes(1));
  const form = await openForm();
  for (const fault of faults) school.faults.add(fault);
  const toasts = [];
  for (const result of results) {
    expect(await form.submit()).toBe(result);
    toasts.push(app.toasts.toast?.kind);
    // After a false nothing may be booked, and after a true exactly one payment, so a row of false
    // and true shows that the retry did the booking.
    expect(payments()).toHaveLength(result ? 1 : 0);
  }
  expect(toasts[0]).toBe(firstToast);
});

test('a payment whose fate is unknown is looked for before another one goes out', async () => {
  const { app, school, openForm, payments } = await openChild(owes(1));
  const form = await openForm();
  // The payment is booked but its answer is lost. The delay leaves time to add the next fault
  // while the request is under way.
  school.faults.add({ path: PAY, cut: true, delay: 50 });
  const paying = form.submit();
  const second = form.submit();
  await vi.waitFor(() => expect(school.log.at(-1)?.path).toContain(PAY));
  // Added only now, because the books are also read before a payment, and the fault would be spent
  // on that reading.
  school.faults.add({ path: READ, status: 503 });
  expect([await paying, await second]).toEqual([false, false]);
  expect(app.toasts.toast?.text).toMatch(/chưa rõ/);
  // This try can read the books again, finds the payment there and reports success without booking
  // a second one.
  expect(await form.submit()).toBe(true);
  expect(app.toasts.toast?.kind).toBe('success');
  expect(payments()).toHaveLength(1);
});

test('while the service may still be at a payment, another try is the same one, also after the next family', async () => {
  const { app, school, child, page, openForm, openWindow } = await openChild(owes(1));
  const post = vi.spyOn(app.service, 'post');
  // The name travels in the options of the request. Two tries with the same name are the same
  // payment to the service.
  const nameOf = (call = post.mock.lastCall) => call?.[2]?.name;
  // After a gateway timeout the payment may still be carried out, so its fate is unknown, whereas
  // a 502 above is told as an error.
  school.faults.add({ path: PAY, status: 504 });
  expect(await (await openForm()).submit()).toBe(false);
  expect(app.toasts.toast?.text).toMatch(/chưa rõ/);
  const first = nameOf();

  const { students } = await fetchFeeMonth(app.service, MONTH);
  const student = students.find(
    ({ studentId, paymentStatus }) => studentId !== child.StudentId && paymentStatus === 1,
  );
  const nextFamily = new ChildPeriods(app, { student: student ?? { studentId: '' }, ...MONTH });
  await nextFamily.start();
  // A payment for another child goes through and must not displace the name kept for the first
  // one.
  expect(await (await openForm(app, nextFamily)).submit()).toBe(true);

  school.faults.add({ path: PAY, status: 504 });
  expect(await (await openForm()).submit()).toBe(false);
  // The check for a string keeps two missing names from passing as equal.
  expect([typeof first, nameOf()]).toEqual(['string', first]);

  // Another window, or this one after a reload. The first payment would come on top of this one.
  page.amount.type('100.000');
  // This window has a service of its own, so it needs its own spy. The name can reach it only
  // through what the windows share.
  const other = openWindow();
  const postThere = vi.spyOn(other.service, 'post');
  expect(await (await openForm(other)).submit()).toBe(true);
  expect(nameOf(postThere.mock.lastCall)).toBe(first);
});

/** The answer to the next payment gets lost, and so does that to the question what became of it. */
async function payUnseen({ school, openForm }: Awaited<ReturnType<typeof openChild>>) {
  const form = await openForm();
  school.faults.add({ path: PAY, cut: true, delay: 50 });
  const paying = form.submit();
  await vi.waitFor(() => expect(school.log.at(-1)?.path).toContain(PAY));
  school.faults.add({ path: READ, status: 503 });
  // By now the school has booked the payment and the app can't know it.
  expect(await paying).toBe(false);
  return form;
}

test('what was booked unseen and then cancelled is paid anew, not taken for paid', async () => {
  const child = await openChild(owes(2));
  const { app, page, payments, openForm } = child;
  const post = vi.spyOn(app.service, 'post');
  // Cancelling may post as well, so only the names of payments are gathered.
  const names = () =>
    post.mock.calls.flatMap(([, path, options]) => (path.includes(PAY) ? options?.name : []));
  await payUnseen(child);
  await page.refresh();
  for (const period of page.periods.value ?? []) {
    // Only what the unseen payment covered can be cancelled.
    if (!period.TotalPaymentAmount) continue;
    const cancelled = page.cancel(period);
    app.layers.top?.close(true);
    await cancelled;
  }
  expect(payments()).toEqual([]);
  expect(await (await openForm()).submit()).toBe(true);
  // One payment for each of the two periods, all from the second try.
  expect(payments()).toHaveLength(2);
  // Two requests went out under two names. `cancel` ends the kept name, or the new payment would
  // pass for the cancelled one.
  expect(new Set(names()).size).toBe(2);
});

test('an answer that the server remembers counts only once the books show the payment', async () => {
  const child = await openChild(owes(1));
  const { app, school, bills, payments } = child;
  const form = await payUnseen(child);
  // By a colleague.
  for (const bill of bills) bill.cancel();
  // The service says yes and books nothing, as it would when repeating an earlier answer.
  school.faults.add({ path: PAY, body: true });
  // A yes that the books don't bear out leaves the fate unknown, so the form stays for another
  // try.
  expect(await form.submit()).toBe(false);
  expect(app.toasts.toast?.text).toMatch(/chưa rõ/);
  expect(await form.submit()).toBe(true);
  expect([app.toasts.toast?.kind, payments().length]).toEqual(['success', 1]);
});

test.each<[string, (form: CollectForm) => void]>([
  ['amount', ({ amount }) => amount.type('100.000')],
  ['way', ({ way }) => way.setMethod(EPaymentMethod.cash)],
  ['day', (form) => form.setDate(new Date(2025, 9, 3))],
])('a payment that was booked unseen is not made again with another %s', async (_what, change) => {
  const child = await openChild(owes(1));
  const form = await payUnseen(child);
  change(form);
  // True only says that the periods must be read again. The toast tells that they changed, not
  // that this payment was made.
  expect(await form.submit()).toBe(true);
  expect(child.app.toasts.toast?.text).toMatch(/đã thay đổi/);
  expect(child.payments()).toHaveLength(1);
});

test('a payment counts, too, where the service lists only what is still open', async () => {
  const { app, school, openForm, payments } = await openChild(owes(1));
  const form = await openForm();
  school.faults.add({ path: PAY, cut: true, delay: 50 });
  const paying = form.submit();
  await vi.waitFor(() => expect(school.log.at(-1)?.path).toContain(PAY));
  // An empty list no longer holds the period, which counts as paid and not as unknown.
  school.faults.add({ path: READ, body: [] });
  expect([await paying, app.toasts.toast?.kind]).toEqual([true, 'success']);
  expect(payments()).toHaveLength(1);
});

test('of two windows that confirm at once only one is paid in', async () => {
  const { app, openForm, openWindow, payments } = await openChild(owes(1));
  const other = openWindow();
  // Both forms are ready before either is submitted, so both start from the same unpaid bill.
  const forms = await Promise.all([openForm(), openForm(other)]);
  await Promise.all(forms.map((form) => form.submit()));
  expect(payments()).toHaveLength(1);
  // Sorted, because either window may come first.
  expect([app, other].map(({ toasts }) => toasts.toast?.kind).sort()).toEqual(['error', 'success']);
});

test('however quickly one write follows another, it is the last one that is told', async () => {
  const { app, page, bills, openForm } = await openChild(owes(1));
  const form = await openForm();
  const way = { PaymentMethod: 1, BankAccount: null, AccountId: null };
  // Booked straight into the school's books after the form took its periods, so the form is out of
  // date when submitted.
  bills
    .find(({ remaining }) => remaining > 0)
    ?.pay({ PaymentDate: '2025-10-15T08:00:00', PaymentAmount: 1000, ...way });
  await form.submit();
  expect(app.toasts.toast?.text).toMatch(/đã thay đổi/);
  await page.refresh();
  await (await openForm()).submit();
  // The earlier message about a change must have given way to this one, and below this one to that
  // of the cancellation.
  expect(app.toasts.toast?.text).toBe('Xác nhận Thu tiền thành công');
  await page.refresh();
  const cancelled = page.cancel(page.periods.value?.find((one) => one.TotalPaymentAmount) ?? {});
  app.layers.top?.close(true);
  await cancelled;
  expect(app.toasts.toast?.text).toBe('Hủy thu tiền thành công!');
});

test('of two windows that confirm at once the second one tries what the first one could not finish', async () => {
  const { app, school, openForm, openWindow } = await openChild(owes(1));
  const windows = [app, openWindow()];
  const forms = await Promise.all(windows.map((window) => openForm(window)));
  const post = windows.map(({ service }) => vi.spyOn(service, 'post'));
  // Twice, so that the payment of each window runs into the timeout.
  school.faults.add({ path: PAY, status: 504, times: 2 });
  await Promise.all(forms.map((form) => form.submit()));
  const [first, second] = post.map(({ mock }) => mock.lastCall?.[2]?.name);
  // The second window takes up the name that the first one left behind, so both requests are one
  // payment.
  expect([typeof first, second]).toEqual(['string', first]);
});

test('a payment for another child is another one, also where their period has but one name', () => {
  const { storage } = testApp().app;
  const periods = [{ FeePeriodId: 'October' }];
  // Kept for Lan alone. Mai has the same period and must find no name, or her payment would pass
  // for Lan's.
  keepName(storage, 'name', { studentId: 'Lan', periods });
  expect(['Lan', 'Mai'].map((studentId) => nameOf(storage, { studentId, periods }))).toEqual([
    'name',
    undefined,
  ]);
});

test('several periods of which only one was recorded are no success', async () => {
  const { app, school, bills, openForm } = await openChild(owes(2));
  const form = await openForm();
  school.faults.add({ path: PAY, status: 504, delay: 50 });
  const paying = form.submit();
  await vi.waitFor(() => expect(school.log.at(-1)?.path).toContain(PAY));
  const [bill] = bills.filter(({ remaining }) => remaining > 0) as [Bill];
  const way = { PaymentMethod: 1, BankAccount: null, AccountId: null };
  // One of the two bills is paid in full in the books while the request for both is still waiting
  // for its timeout.
  bill.pay({ PaymentDate: '2025-10-15T08:00:00', PaymentAmount: bill.remaining, ...way });
  // One period paid out of two is not the payment that was sent, so the periods are read again and
  // the toast speaks of a change.
  expect(await paying).toBe(true);
  expect(app.toasts.toast?.text).toMatch(/đã thay đổi/);
});

test('the newest payment stands first, after those without a date', async () => {
  const { app, school } = await openChild(owes(1));
  const days = ['2025-10-01T08:00:00', null, '2025-10-03T08:00:00'];
  // The fault supplies the whole answer, so the ids asked for below don't matter.
  const body = days.map((PaymentDate) => ({ PaymentDate }));
  school.faults.add({ path: 'PaymentHistory', body });
  const payments = await fetchPaymentHistory(app.service, { studentId: '1', feePeriodId: '1' });
  // A null date arrives as undefined and goes first; then the 3rd comes before the 1st.
  expect(payments.map(({ PaymentDate }) => PaymentDate)).toEqual([undefined, days[2], days[0]]);
});

const accounts = [
  { AccountId: 'a', Account: 'First' },
  { AccountId: 'b', Account: 'Second' },
];
// Each row gives the answer of the service, the account used before, if any, and the account
// expected. The one used before goes ahead of the usual one.
test.each([
  ['the usual one', { AccountId: 'b', BankAccountList: accounts }, undefined, 'Second'],
  [
    'the first, where the usual one is missing',
    { AccountId: 'c', BankAccountList: accounts },
    undefined,
    'First',
  ],
  ['the one that it went to before', { AccountId: 'a', BankAccountList: accounts }, 'b', 'Second'],
  ['none', { AccountId: null, BankAccountList: [] }, undefined, undefined],
])('the receiving account is %s', async (_case, body, accountId, account) => {
  const { app, school, page } = await openChild(owes(1));
  const way = new PaymentWay(app, page.chosen, { accountId });
  // Two faults on one path are used in the order added: the first load fails and the second gets
  // the row's answer.
  school.faults.add({ path: 'ListAll', status: 503 });
  school.faults.add({ path: 'ListAll', body });
  await way.load();
  way.setMethod(EPaymentMethod.cash);
  // Even cash isn't known while the accounts have failed to load, so nothing can be confirmed yet.
  expect([!!way.accounts.failed, way.isKnown]).toEqual([true, false]);
  await way.load();
  // Loading again recovers. Without any account the way stays unknown, and `hasNoAccount` tells
  // that apart from a failed load.
  expect([way.account?.Account, way.isKnown]).toEqual([account, !!account]);
  expect(way.hasNoAccount).toBe(!account);
});
