/*
 * Answers in one call what a till needs to start: the tables and payment methods of the outlet it
 * asks for, and the tax categories, which are listed without regard to the outlet.
 */
import { CashierBootQuery, CashierBootSnapshot } from '@meradin/wire/device/cashierBoot';
import { resource } from '../core/resource.ts';
import { outlets } from '../outlet/outlets.ts';
import { taxCategories } from '../outlet/taxCategories.ts';
import { paymentMethodsOf } from '../payment/paymentMethods.ts';
import { tablesOf } from '../tables/tables.ts';

export const cashierBootRoutes = resource('cashier_boot', (route) => {
  route.get(
    '/v1/cashier/boot',
    { who: { everybody: 'Each till starts with it.' }, query: CashierBootQuery, answer: CashierBootSnapshot },
    ({ db, query }) => {
      const { id } = db.get(outlets, query.outlet_id);
      return {
        tables: tablesOf(db, id),
        payment_methods: paymentMethodsOf(db, id),
        tax_categories: db.list(taxCategories),
      };
    },
  );
});
