import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, IdOf, Nullable, OneOf, Time } from '../fields.ts';

/** Decimal texts, since their digits must survive. */
const Quantity = Type.String({ pattern: '^\\d{1,12}(\\.\\d{1,20})?$' });
const SignedQuantity = Type.String({ pattern: '^-?\\d{1,12}(\\.\\d{1,20})?$' });
const UnitLabel = Type.String({ maxLength: 60 });
const once = { client_event_id: Type.Optional(EventId) };

/** Missing for those who may not see costs. */
const unitCost = {
  /** Of one stock unit; null when nobody has said. */
  unit_cost_minor: Type.Optional(Nullable(Amount)),
  /** The same in millionths, for a gram that costs less than a rupiah. */
  unit_cost_micros: Type.Optional(Type.Integer({ minimum: 0 })),
};

/** What it was typed as, where that isn't the stock unit. */
const asTyped = {
  entry_quantity: Type.Optional(SignedQuantity),
  entry_unit: Type.Optional(UnitLabel),
};

/** How much of one ingredient goes into a batch. */
export const RecipeRow = Type.Object({
  id: Id,
  component_item_id: IdOf('items'),
  component_item_variant_id: IdOf('item_variants'),
  component_name: Type.String(),
  component_unit_label: UnitLabel,
  uom_code: UnitLabel,
  /** Why its stock says nothing of the dish: it was removed, or nobody counts it. */
  component_gone: Type.Optional(OneOf(['archived', 'uncounted'])),
  /** In the ingredient's stock unit. */
  quantity: Quantity,
  ...asTyped,
  /** Percent of the ingredient that is left once it is peeled or trimmed. */
  yield_pct: Type.Optional(Quantity),
  ...unitCost,
  line_cost_minor: Type.Optional(Nullable(Amount)),
  cost_source: Type.Optional(OneOf(['wac', 'last_purchase', 'catalog', 'all_outlets'])),
  /** Beyond what can be reckoned with. */
  cost_error: Type.Optional(Type.Boolean()),
});
export type RecipeRow = Static<typeof RecipeRow>;

export const StockMode = OneOf(['made_to_order', 'from_stock']);
export type StockMode = Static<typeof StockMode>;

/** The recipe of one size. */
export const ItemRecipe = Type.Object({
  rows: Type.Array(RecipeRow),
  /** Of one portion, as far as costs are known. */
  total_cost_minor: Type.Optional(Amount),
  batch_cost_minor: Type.Optional(Amount),
  recipe_yield_qty: Quantity,
  /** Whether a sale takes the ingredients, or one of what was made before. */
  stock_mode: StockMode,
  parent_variant_id: IdOf('item_variants'),
  variants: Type.Array(Type.Object({ id: Id, label: Type.String(), is_default: Type.Boolean() })),
  is_inventory_tracked: Type.Boolean(),
  is_weighed: Type.Boolean(),
  /** What takes its place later; read by the plan's id like the recipe of a size. */
  scheduled: Type.Optional(Type.Object({ id: Id, valid_from: Time, rows: Type.Array(RecipeRow) })),
});
export type ItemRecipe = Static<typeof ItemRecipe>;

export const RecipeQuery = Type.Object({ variant_id: Type.Optional(IdOf('item_variants')) });

/** Takes the place of the row that the recipe has for this ingredient. */
export const NewRecipeRow = Type.Object({
  parent_variant_id: Type.Optional(IdOf('item_variants')),
  component_item_variant_id: IdOf('item_variants'),
  quantity: Quantity,
  unit: Type.Optional(UnitLabel),
  /** Missing: as it was. */
  yield_pct: Type.Optional(Quantity),
  ...once,
});
export type NewRecipeRow = Static<typeof NewRecipeRow>;

export const RecipeYield = Type.Object({
  parent_variant_id: IdOf('item_variants'),
  recipe_yield_qty: Quantity,
});
export type RecipeYield = Static<typeof RecipeYield>;

export const CopyRecipe = Type.Object({
  from_variant_id: IdOf('item_variants'),
  to_variant_ids: Type.Array(IdOf('item_variants'), { minItems: 1, maxItems: 100 }),
});
export type CopyRecipe = Static<typeof CopyRecipe>;

/** A size that may go into a recipe. */
export const RecipeComponent = Type.Object({
  variant_id: IdOf('item_variants'),
  item_id: IdOf('items'),
  item_name: Type.String(),
  variant_label: Type.Optional(Type.String()),
  item_is_sellable: Type.Boolean(),
  item_is_inventory_tracked: Type.Boolean(),
  sku: Nullable(Type.String()),
  base_unit_label: UnitLabel,
  /** What an amount of it may be typed in, the stock unit first. */
  unit_choices: Type.Array(UnitLabel),
  alt_units: Type.Array(Type.Object({ label: Type.String(), factor: Type.Number() })),
  ...unitCost,
  /** Of the recipe by which it is made. */
  recipe_rows: Type.Integer(),
  recipe_yield_qty: Quantity,
});
export type RecipeComponent = Static<typeof RecipeComponent>;

const YesNo = Type.Optional(OneOf(['0', '1']));
export const RecipeComponentQuery = Type.Object({
  q: Type.Optional(Type.String({ maxLength: 200 })),
  /** Only this one. */
  variant_id: Type.Optional(IdOf('item_variants')),
  sellable: YesNo,
  has_recipe: YesNo,
});
export type RecipeComponentQuery = Static<typeof RecipeComponentQuery>;

export const RecipeComponentList = Type.Object({
  components: Type.Array(RecipeComponent),
  /** There are more than anybody would read. */
  truncated: Type.Boolean(),
  cost_visible: Type.Boolean(),
});
export type RecipeComponentList = Static<typeof RecipeComponentList>;

/** What choosing an option changes: "delta" takes more or less of an ingredient, "remove" none of it. */
export const ModifierRecipeRow = Type.Object({
  id: Id,
  mode: OneOf(['delta', 'remove']),
  component_item_id: IdOf('items'),
  component_item_variant_id: IdOf('item_variants'),
  component_name: Type.String(),
  unit_label: UnitLabel,
  quantity: SignedQuantity,
  ...asTyped,
  cost_micros: Type.Optional(Type.Integer()),
});
export type ModifierRecipeRow = Static<typeof ModifierRecipeRow>;

export const ModifierRecipe = Type.Object({ rows: Type.Array(ModifierRecipeRow) });
export type ModifierRecipe = Static<typeof ModifierRecipe>;

/** Takes the place of the row that the option has for this ingredient and this kind of change. */
export const NewModifierRecipeRow = Type.Object({
  mode: OneOf(['delta', 'remove']),
  component_item_variant_id: IdOf('item_variants'),
  /** Below zero for less of it. */
  quantity: Type.Optional(SignedQuantity),
  unit: Type.Optional(UnitLabel),
  ...once,
});
export type NewModifierRecipeRow = Static<typeof NewModifierRecipeRow>;

/** So much of something was made by its recipe. */
export const NewProductionRun = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  item_variant_id: IdOf('item_variants'),
  /** In its stock unit. */
  quantity: Quantity,
  note: Type.Optional(Type.String({ maxLength: 500 })),
});
export type NewProductionRun = Static<typeof NewProductionRun>;

export const ProductionRun = Type.Object({
  id: Id,
  item_id: IdOf('items'),
  item_variant_id: IdOf('item_variants'),
  item_name: Type.String(),
  quantity: Quantity,
  unit_label: UnitLabel,
  /** For those who see costs; 0 when nothing that went in has any. */
  unit_cost_micros: Type.Optional(Type.Integer({ minimum: 0 })),
  total_micros: Type.Optional(Type.Integer({ minimum: 0 })),
  /** "partial" when something that went in has no cost. */
  status: OneOf(['costed', 'partial']),
  note: Type.Optional(Type.String()),
  created_at: Time,
});
export type ProductionRun = Static<typeof ProductionRun>;

/** It was never made, or another amount. */
export const UndoProduction = Type.Object({ client_event_id: EventId });

export const ProductionRunQuery = Type.Object({ outlet_id: IdOf('outlets') });
export const ProductionRunList = Type.Object({ runs: Type.Array(ProductionRun) });
export type ProductionRunList = Static<typeof ProductionRunList>;
