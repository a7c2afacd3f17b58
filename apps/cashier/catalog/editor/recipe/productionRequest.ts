import type { RecipeComponent } from '@meradin/wire/stock/recipes';
import { createStore } from '../../../platform/createStore';
import { openView } from '../../../shell/currentView';
import { leaveEditor } from '../leaveEditor';

/** Something that the business makes for itself, by the recipe that somebody is looking at. */
export type Prep = Pick<RecipeComponent, 'item_id' | 'variant_id' | 'base_unit_label' | 'recipe_yield_qty'>;

/** Some of it has been made. The stock view takes that up, where it is noted. */
export const madePrep = createStore<Prep | null>(null);

export const requestProduction = (prep: Prep): void =>
  leaveEditor(() => {
    madePrep.set(prep);
    openView('stok');
  });
