/*
 * Holds how a payment comes in and which account receives it, as mobx state that the fields draw
 * and that is read for sending through `sent`. `load` fetches the accounts for the given periods,
 * and `account` then derives the one in use. The `choose` methods wait for the user's answer and
 * store it through the setters, because what follows an `await` no longer runs inside a mobx
 * action.
 */
import { makeAutoObservable } from 'mobx';
import type { App } from '#app.ts';
import { Loader } from '#state/loader.ts';
import { t } from '#text/translate.ts';
import { chooseOption } from '#ui/overlays/choose-option.tsx';
import {
  type BankAccount,
  type BankAccountListReply,
  EPaymentMethod,
  methodLabels,
  type StudentPeriodFee,
  type Way,
} from '../records';
import { fetchReceivingAccounts } from '../requests';

/** How money comes in: in cash, or by transfer to one of the school's accounts. */
export class PaymentWay {
  method: EPaymentMethod;
  /**
   * Undefined until the user picks one; switching the method leaves it alone.
   */
  chosen: BankAccount | undefined = undefined;
  readonly accounts: Loader<readonly StudentPeriodFee[], BankAccountListReply>;
  readonly #usualId: string | undefined;

  constructor(
    private readonly app: App,
    private readonly periods: readonly StudentPeriodFee[],
    /** How it came in until now. */
    {
      method,
      accountId,
    }: { method?: EPaymentMethod | undefined; accountId?: string | undefined } = {},
  ) {
    // `??` replaces a missing method only: `notPayment` is 0 and would be lost with `||`.
    this.method = method ?? EPaymentMethod.transfer;
    this.#usualId = accountId;
    this.accounts = new Loader((of, signal) => fetchReceivingAccounts(app.service, of, signal));
    // Bound methods can be handed over bare, as in `onPick={way.chooseAccount}`. Without deep
    // observation a chosen account stays the very object of the list, which `indexOf` relies on.
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  load() {
    return this.accounts.load(this.periods);
  }

  get isTransfer(): boolean {
    return this.method === EPaymentMethod.transfer;
  }

  get account(): BankAccount | undefined {
    const { AccountId, BankAccountList = [] } = this.accounts.value ?? {};
    const withId = (id?: string) => BankAccountList.find((one) => id && one.AccountId === id);
    // The user's choice wins, then the account used until now, then the service's usual one, then
    // the first. With accounts a and b, `AccountId` a and an earlier payment to b, it is b;
    // without that payment it is a.
    return this.chosen ?? withId(this.#usualId) ?? withId(AccountId) ?? BankAccountList[0];
  }

  /** The service wants an account to be known for cash too. */
  get isKnown(): boolean {
    return !!this.account?.AccountId;
  }

  /**
   * False until a reply is there, so that loading or a failure doesn't pass for a school without
   * accounts.
   */
  get hasNoAccount(): boolean {
    const { value } = this.accounts;
    return value !== undefined && !value.BankAccountList?.length;
  }

  /** What is sent of it. */
  get sent(): Way {
    return { method: this.method, account: this.isTransfer ? this.account?.Account : undefined };
  }

  async chooseMethod() {
    const { transfer, cash } = EPaymentMethod;
    const options = [transfer, cash].map((value) => ({ value, label: methodLabels[value] }));
    const title = t('Chọn hình thức thu');
    const choice = { title, options, selected: this.method };
    this.setMethod((await chooseOption(this.app.layers, choice)) ?? this.method);
  }

  async chooseAccount() {
    const { BankAccountList = [] } = this.accounts.value ?? {};
    const options = BankAccountList.map(({ Account = '' }, value) => ({ value, label: Account }));
    const selected = this.account && BankAccountList.indexOf(this.account);
    const title = t('Chọn tài khoản nhận tiền');
    const index = await chooseOption(this.app.layers, { title, options, selected });
    // Compared with `undefined` because 0 is the first account; closing without a choice changes
    // nothing.
    if (index !== undefined) this.setAccount(BankAccountList[index]);
  }

  setMethod(method: EPaymentMethod) {
    this.method = method;
  }

  setAccount(account: BankAccount | undefined) {
    this.chosen = account;
  }
}
