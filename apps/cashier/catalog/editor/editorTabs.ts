import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { whatIsShort } from '@meradin/domain/catalog/whatIsShort';
import { isService, jasaRecipeOffered } from '@meradin/domain/costing/serviceRecipe';
import { matchVertical } from '@meradin/domain/outlet/vertical';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { ComponentType } from 'react';
import { bundleChoices } from '../bundleChoices';
import { isIngredient } from '../isIngredient';
import { getCatalog } from '../useCatalog';
import { BundleFoot, BundleTab } from './bundle/BundleTab';
import { editorVertical, type ItemEditing } from './editorStore';
import { AvailabilityTab } from './hours/AvailabilityTab';
import { HoursFoot } from './hours/HoursSection';
import { InfoTab } from './info/InfoTab';
import { OptionsFoot, OptionsTab } from './options/OptionsTab';
import { PriceTab } from './price/PriceTab';
import { RecipeFoot, RecipeTab } from './recipe/RecipeTab';
import { SizesFoot, VariantsTab } from './sizes/VariantsTab';

export interface EditorTab {
  id: string;
  labelKey: string;
  component: ComponentType;
  /** Left out: for every item, also one that is yet to be made. */
  isOffered?: (editing: ItemEditing, known: { hasRecipe: boolean }) => boolean;
  /** Stands in place of the button that saves the item, or above it while that has something to save. */
  foot?: ComponentType;
  /** Marks it while something in it keeps the item from being sold. */
  needsLook?: (editing: ItemEditing) => boolean;
  /** Leads on to it from an item that was just made. */
  nextKey?: string;
  /** What `nextKey` asks for was filled in with the item. */
  isDone?: (editing: ItemEditing) => boolean;
}

/** In this order, one line for each. */
export const editorTabs: readonly EditorTab[] = [
  { id: 'info', labelKey: 'catalogItemEditor.tab.info', component: InfoTab },
  {
    id: 'price',
    labelKey: 'catalogItemEditor.tab.price',
    component: PriceTab,
    nextKey: 'catalogItemEditor.created.price',
    isDone: ({ draft }) => draft.costMinor > 0,
  },
  {
    id: 'variants',
    labelKey: 'catalogItemEditor.tab.variants',
    component: VariantsTab,
    foot: SizesFoot,
    isOffered: ({ item }) => item !== undefined && !isBundle(item) && !isSoldAhead(item),
    nextKey: 'catalogItemEditor.created.variants',
  },
  {
    id: 'bundle',
    labelKey: 'bundles.tab',
    component: BundleTab,
    foot: BundleFoot,
    isOffered: ({ item }) => item !== undefined && isBundle(item),
    needsLook: ({ item }) =>
      item !== undefined &&
      whatIsShort(bundleChoices(item, getCatalog().itemsById, 'id-ID', undefined, null)) !== null,
  },
  {
    id: 'mods',
    labelKey: 'catalogItemEditor.tab.modifiers',
    component: OptionsTab,
    foot: OptionsFoot,
    // The parts of a package bring theirs along.
    isOffered: ({ item }) =>
      item !== undefined && !isBundle(item) && !isIngredient(item) && !isSoldAhead(item),
    nextKey: 'catalogItemEditor.created.options',
  },
  {
    id: 'recipe',
    labelKey: 'recipe.tab',
    component: RecipeTab,
    foot: RecipeFoot,
    isOffered: ({ item }, { hasRecipe }) => item !== undefined && isRecipeOffered(item, hasRecipe),
    nextKey: 'recipe.created',
  },
  {
    id: 'avail',
    labelKey: 'avail.tab',
    component: AvailabilityTab,
    foot: HoursFoot,
    isOffered: ({ item }) => item !== undefined && !isIngredient(item),
  },
];

/** A membership has no sizes, and a package brings its own services. */
const isSoldAhead = ({ kind }: CatalogItem) => kind === 'member' || kind === 'paket';

/** Shops sell what others have made. */
const isRecipeOffered = (item: CatalogItem, hasRecipe: boolean) =>
  matchVertical(editorVertical(), {
    fnb: ['menu_item', 'good', 'weight'].includes(item.kind),
    retail: false,
    service: jasaRecipeOffered({ jasa: true, kind: isService(item) ? 'service' : item.kind, hasRecipe }),
  });

export const visibleTabs = (editing: ItemEditing, known: { hasRecipe: boolean }): EditorTab[] =>
  editorTabs.filter(({ isOffered }) => !isOffered || isOffered(editing, known));
