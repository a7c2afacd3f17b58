import type { CustomerDebts } from '@meradin/wire/customers/debts';

/** The till's side of a payment that is written down and paid later. */
export interface DebtAccount {
  /** Who owes it; missing until somebody is picked. */
  customerName?: string | undefined;
  /** What they owe already, as far as it is known. */
  owed?:
    | (Pick<CustomerDebts, 'open_total_amount_minor' | 'ceiling_minor'> & {
        /** Missing where only the sum is known. */
        open_count: number | undefined;
      })
    | undefined;
  /** Missing where it is certain who pays. */
  onPickCustomer?: (() => void) | undefined;
  notes: string;
  onNotes: (notes: string) => void;
}

/** Below zero where they would owe more than the business allows; undefined without a limit. */
export const leftOfCeiling = ({ owed }: DebtAccount, due: number): number | undefined =>
  owed?.ceiling_minor === undefined ? undefined : owed.ceiling_minor - owed.open_total_amount_minor - due;
