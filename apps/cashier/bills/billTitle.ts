import type { ActiveTab } from '../api/bills/tabsView';
import type { Translate } from '../i18n/translate';
import { withCustomerName } from '../order/customerName';

/** What people call a bill: by the table, else by its number. */
export const billTitle = (bill: ActiveTab, t: Translate): string =>
  withCustomerName(
    bill.table_code ? t('sellCart.tableTpl', { code: bill.table_code }) : bill.order_number,
    bill.customer_name ?? '',
  );
