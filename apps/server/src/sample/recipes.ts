/*
 * Writes down what each drink uses up, how the syrup is made and what the options change.
 * Everything is keyed by Indonesian name and turned into variant ids through sizesByName, so the
 * menu, the ingredients and the options have to be stored before addRecipes runs.
 */
import { items, itemVariants, modifiers } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { modifierRecipeRows, recipeRows, setYield } from '../stock/recipes/recipeRows.ts';
import type { SampleShop } from './sampleShop.ts';

type Amounts = Record<string, number>;

const BEANS = 'Biji Kopi House Blend';
const ICED = { 'Gelas Kertas': 1, 'Sedotan Kertas': 1 };
const HOT = { 'Gelas Kertas': 1, 'Tutup Gelas': 1 };

/** In the stock unit of each ingredient. */
const RECIPES: Record<string, Amounts | Amounts[]> = {
  'Es Kopi Susu Aren': { [BEANS]: 18, 'Susu UHT': 120, 'Gula Aren Cair': 25, ...ICED },
  'Es Americano': [
    { [BEANS]: 18, ...ICED },
    { [BEANS]: 27, 'Sedotan Kertas': 1 },
  ],
  Cappuccino: { [BEANS]: 18, 'Susu UHT': 120, 'Bubuk Cokelat': 1, ...HOT },
  'Kafe Latte': [
    { [BEANS]: 18, 'Susu UHT': 150, 'Sirup Vanila': 10, ...HOT },
    { [BEANS]: 27, 'Susu UHT': 220, 'Sirup Vanila': 15, 'Tutup Gelas': 1 },
  ],
  'Kopi Tubruk': { [BEANS]: 12 },
  'Es Matcha Latte': { 'Bubuk Matcha': 4, 'Susu UHT': 160, 'Gula Aren Cair': 15, ...ICED },
  'Es Teh Lemon': { 'Daun Teh': 5, ...ICED },
  'Es Cokelat': { 'Bubuk Cokelat': 25, 'Susu UHT': 150, 'Krim Kental': 20, ...ICED },
};

/** What choosing an option changes; null leaves the ingredient out. */
const OPTIONS: Record<string, Record<string, number | null>> = {
  'Shot espresso': { [BEANS]: 18 },
  'Susu oat': { 'Susu UHT': null, 'Susu Oat': 150 },
  'Gula sedikit': { 'Gula Aren Cair': -10 },
  'Tanpa gula': { 'Gula Aren Cair': null },
};

/** The café boils its own syrup, a litre at a time. */
const SYRUP = { name: 'Gula Aren Cair', made: '1000', of: { 'Gula Aren Batok': 850 } };

export function addRecipes({ db }: SampleShop): void {
  const sizesOf = sizesByName(db);
  // An ingredient is always booked on the first of its variants.
  const amountsOf = (amounts: Record<string, number | null>) =>
    Object.entries(amounts).map(([name, amount]) => ({
      component_item_variant_id: sizesOf(name)[0]!,
      amount,
    }));
  setYield(db, sizesOf(SYRUP.name)[0]!, SYRUP.made);
  // The syrup is both an ingredient and a dish here: 850 of palm sugar yield the 1000 set above.
  for (const [dish, recipe] of Object.entries({ ...RECIPES, [SYRUP.name]: SYRUP.of })) {
    // A single recipe becomes a list of one. Recipes pair with variants by position, so the second
    // 'Kafe Latte', with 27 of beans, goes to the second size listed; the two orders must agree.
    for (const [at, amounts] of [recipe].flat().entries()) {
      for (const { amount, ...row } of amountsOf(amounts)) {
        db.insert(recipeRows, { ...row, parent_variant_id: sizesOf(dish)[at]!, quantity: String(amount) });
      }
    }
  }
  for (const option of db.list(modifiers)) {
    for (const { amount, ...row } of amountsOf(OPTIONS[option.name_localized['id-ID']!] ?? {})) {
      // 'Susu oat' gives two rows: 'remove' with quantity 0 for the usual milk and 'delta' with
      // 150 for the oat milk. An option that OPTIONS doesn't name gets no rows.
      const mode = amount === null ? 'remove' : 'delta';
      db.insert(modifierRecipeRows, { ...row, mode, modifier_id: option.id, quantity: String(amount ?? 0) });
    }
  }
}

/**
 * The names are read once, so items added afterwards are unknown to the returned function, while
 * variants are read afresh at each call.
 */
function sizesByName(db: Db): (name: string) => string[] {
  const idOf = new Map(db.list(items).map(({ id, name_localized }) => [name_localized['id-ID'], id]));
  return (name) => db.list(itemVariants, { item_id: idOf.get(name)! }).map(({ id }) => id);
}
