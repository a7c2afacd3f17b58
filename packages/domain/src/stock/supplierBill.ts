/** A supplier's bill: some of it may not be owed after all, for goods that went back. */
export interface SupplierBill {
  total_minor: number;
  paid_minor: number;
  cancelled_minor?: number | undefined;
}

/** What is still to be paid. */
export const leftOnBill = ({ total_minor, paid_minor, cancelled_minor = 0 }: SupplierBill): number =>
  total_minor - cancelled_minor - paid_minor;
