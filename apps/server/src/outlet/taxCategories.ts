/*
 * Declares the table of tax categories and one route that lists its rows to everybody, without a
 * filter; nothing here writes them.
 */
import { TaxCategory, TaxCategoryList } from '@meradin/wire/outlet/taxCategories';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';

export const taxCategories = table('tax_categories', TaxCategory);

export const taxCategoryRoutes = resource('tax_categories', (route) => {
  route.get(
    '/v1/tax-categories',
    { who: { everybody: 'Tills tax by them.' }, answer: TaxCategoryList },
    ({ db }) => ({
      tax_categories: db.list(taxCategories),
    }),
  );
});
