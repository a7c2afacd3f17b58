/*
 * Takes how much of one preparation was made, shows what its recipe draws from stock, and books
 * the run. The shared productionDraft holds the text, unit, note and event id. Edits go through
 * changeProduction, and the rest is derived at each render: text to stock quantity, quantity to
 * draws. A save without a clear answer locks the draft and keeps its event id for the next try; a
 * refusal gives it a new one. Draws shows the components, and doneText words the toast.
 */
import { productionDraws } from '@meradin/domain/costing/productionDraws';
import { recipeUnitChoices, stockQuantity } from '@meradin/domain/costing/units';
import { formatIDRMicros } from '@meradin/domain/money/formatIDR';
import type { ProductionRun, RecipeRow } from '@meradin/wire/stock/recipes';
import { ScrollView, StyleSheet, View } from 'react-native';
import { errorStatus, gotNoAnswer } from '../../api/http/errors';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { refreshInventoryLevelsCache } from '../../api/stock/inventoryLevels';
import { recordProduction } from '../../api/stock/recipes';
import { newClientEventId } from '../../api/write/clientEventId';
import { stockLabelOf } from '../../catalog/editor/info/stockLabelOf';
import { amountText, shortUnit } from '../../catalog/editor/recipe/ingredient';
import { itemNamed, useIngredientName } from '../../catalog/editor/recipe/ingredientNames';
import { useSizeRecipe } from '../../catalog/editor/recipe/recipeStore';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';
import { groupThousands } from '../../kit/format/quantity';
import { useAttempt } from '../../kit/load/useAttempt';
import { SheetHeader } from '../../kit/modal/SheetHeader';
import { PadFigure } from '../../kit/pad/PadFigure';
import { PadPane } from '../../kit/pad/PadPane';
import { useIsPadTight } from '../../kit/pad/padRoom';
import { padQuantity, padTextOf } from '../../kit/pad/padValue';
import type { Retype } from '../../kit/pad/useRetype';
import { Note } from '../../kit/settings/Note';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useGuarded } from '../../session/approval/useGuarded';
import { FigureKeys } from '../FigureKeys';
import { changeProduction, type ProductionDraft, productionDraft } from './productionDraft';
import { useUndoProduction } from './useUndoProduction';

/**
 * Each becomes a chip that fills in so many times the yield of the recipe.
 */
const BATCHES = [1, 2, 3];
/**
 * In milliseconds; it is given to the toast that carries the undo, so it bounds how long that is
 * offered there.
 */
const UNDO_MS = 8_000;

/** How much was made. What that takes off the shelf is said before it is booked. */
export function ProductionPad(props: {
  draft: ProductionDraft;
  typing: Retype<'text'>;
  /**
   * Keyed by variant id. A component that is not in it reaches productionDraws as undefined, not
   * as 0.
   */
  onHand: ReadonlyMap<string, number>;
  onClose: () => void;
  /**
   * Called after a booking, and handed to the undo as well.
   */
  onDone: () => void;
}) {
  const t = useT();
  const toast = useToast();
  const nameOf = useIngredientName();
  const outletId = useTillPairing()?.outletId;
  const { isOffered, run } = useGuarded('inventory.adjust');
  const { undo } = useUndoProduction(props.onDone);
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'production.failed' });
  const { draft, typing, onHand } = props;
  // isUnsure means that an earlier save got no clear answer: the run may be booked or not.
  const { itemId, variantId, text, unit, eventId, isUnsure = false } = draft;
  const note = draft.note.trim();
  const recipe = useSizeRecipe(itemId, variantId)?.recipe;
  const item = itemNamed(itemId);
  // With || and not ??, a blank label falls back to 'pcs' just as a missing item does.
  const stockUnit = (item && stockLabelOf(item)?.trim()) || 'pcs';
  const altUnits = item?.alt_units ?? [];
  const name = nameOf(itemId, variantId, '');

  const typed = padQuantity(text);
  // The typed figure is in the chosen unit, while draws and booking go by the stock unit. With
  // nothing usable typed, quantity stays falsy, draws is null and the button is off.
  const quantity = typed && stockQuantity(typed, unit, stockUnit, altUnits);
  const rows = recipe?.rows ?? [];
  const draws =
    recipe && quantity
      ? productionDraws(
          {
            rows: rows.map((row) => ({
              component: row.component_item_variant_id,
              quantity: row.quantity,
              yield_pct: row.yield_pct ?? '',
            })),
            yieldQty: recipe.recipe_yield_qty,
            isWeighed: recipe.is_weighed,
          },
          quantity,
          (component) => onHand.get(component),
        )
      : null;
  const drawn = (draws ?? []).map((draw) => {
    // The component ids handed to productionDraws were taken from these rows, which is what the !
    // relies on.
    const row = rows.find((each) => each.component_item_variant_id === draw.component)!;
    // A `left` below zero is the amount missing. Where the stock is unknown it is null, and that
    // does not count as short.
    return { ...draw, row, name: nameIn(row), isShort: (draw.left ?? 0) < 0 };
  });
  function nameIn(row: RecipeRow) {
    return nameOf(row.component_item_id, row.component_item_variant_id, row.component_name);
  }
  // The first short component lends its name and missing amount to the button. It changes the
  // label only: a run can be booked though the stock falls short.
  const [short] = drawn.filter(({ isShort }) => isShort);

  // Every edit made on the pad comes through here, so an old error does not outlive the figure it
  // was about.
  const change = (next: Partial<ProductionDraft>) => {
    setError(null);
    changeProduction(next);
  };
  const figure = `${groupThousands(text) || '0'} ${shortUnit(unit)}`;
  // The booking runs inside `run`, which may hand it an approval, and that inside `attempt`, which
  // keeps busy and problem. A failure has to pass out through both to be shown.
  const save = () =>
    attempt(() =>
      run(
        async (approval) => {
          // The disabled button already rules out both cases; the check narrows the types for the
          // body below.
          if (!outletId || !quantity) return;
          const made = { outlet_id: outletId, item_variant_id: variantId, quantity, ...(note && { note }) };
          // The event id comes from the draft and is not made here, so a repeat after a lost
          // answer goes out under the same id.
          const body = { client_event_id: eventId, ...made };
          try {
            const booked = await recordProduction(body, approval?.token);
            // Something else may have been begun meanwhile.
            productionDraft.set((now) => (now?.eventId === eventId ? null : now));
            // Not awaited, so neither the toast nor closing the pad waits for the fresh levels.
            void refreshInventoryLevelsCache(outletId);
            toast.show(doneText(t, booked, name), {
              tone: isCosted(booked) ? 'success' : 'warn',
              wrap: true,
              ms: UNDO_MS,
              action: { label: t('production.undo'), onPress: () => void undo(booked, name) },
            });
            props.onDone();
          } catch (failure) {
            // Without an answer, or with a status of 500 and up, the run may have been booked all
            // the same. So a 503 keeps the event id and marks the draft unsure, while a 422 is a
            // refusal and the draft gets a new id. A failure with no status counts as 0 and falls
            // on the side of refusal.
            const isLost = gotNoAnswer(failure) || (errorStatus(failure) ?? 0) >= 500;
            // What may be booked comes back, whatever was begun meanwhile.
            if (isLost) productionDraft.set({ ...draft, isUnsure: true });
            else if (productionDraft.get()?.eventId === eventId)
              changeProduction({ isUnsure: false, eventId: newClientEventId() });
            // Thrown on, since swallowing it here would look like success to `attempt`.
            throw failure;
          }
        },
        { subtitle: `${name} · ${figure}` },
      ),
    );

  // While the outcome is unsure the figure, unit and note must stay as they were sent, as the next
  // try repeats the same event id.
  const isLocked = busy || isUnsure;
  // One batch in stock units. The 1 only fills in until the recipe is there, and the batch chips
  // wait for that anyway.
  const perBatch = Number(recipe?.recipe_yield_qty ?? 1);
  // Nobody may have said it yet, and one millilitre from a kilogram of sugar is seen here.
  const question = [
    t('production.question'),
    recipe && `${t('production.batchesTpl', { n: 1 })} = ${amountText(recipe.recipe_yield_qty, stockUnit)}`,
  ]
    .filter(Boolean)
    .join(' · ');
  // How many stock units go into one of the given unit, or 1 where it cannot be converted.
  const sizeOf = (each: string) => Number(stockQuantity('1', each, stockUnit, altUnits) ?? 1);
  const unitSize = sizeOf(unit);
  // The largest unit comes first.
  const units = recipeUnitChoices(stockUnit, altUnits).sort((a, b) => sizeOf(b) - sizeOf(a));
  const keys = (
    <FigureKeys
      mode="decimal"
      text={text}
      typing={typing}
      onType={(next) => change({ text: next })}
      disabled={isLocked}
    />
  );
  // In the unsure state the button offers another try, a note takes the place of the chips, and
  // the problem text is held back because the note already tells of it. The button goes by `draws`
  // being null, so an empty list of draws would not turn it off.
  return (
    <>
      <SheetHeader title={name} subtitle={question} onClose={props.onClose} margin={16} />
      <PadPane
        keys={keys}
        below={
          <TextField
            purpose="note"
            value={draft.note}
            editable={!isLocked}
            maxLength={200}
            onChangeText={(next) => change({ note: next })}
            placeholder={t('production.note')}
            accessibilityLabel={t('production.note')}
          />
        }
        foot={
          <PrimaryCta
            busy={busy}
            disabled={!isOffered || !outletId || !draws}
            label={
              isUnsure
                ? t('recipe.again')
                : short
                  ? t('production.saveShortTpl', {
                      name: short.name,
                      amount: amountText(String(-short.left!), short.row.component_unit_label),
                    })
                  : t('production.save')
            }
            onPress={() => void save()}
          />
        }
      >
        <PadFigure offered={false}>{figure}</PadFigure>
        {isUnsure ? (
          <Note tone="gold">{t('stock.unsure')}</Note>
        ) : (
          <ChipRow>
            {recipe &&
              BATCHES.map((count) => {
                // The yield is in stock units, so it is divided by the size of the chosen unit.
                // With a yield of 500, two batches in a unit of 1,000 fill in 1.
                const amount = padTextOf((perBatch * count) / unitSize);
                // The chip is marked by comparing texts, so typing the same figure by hand marks
                // it too.
                return (
                  <SelectChip
                    key={count}
                    label={t('production.batchesTpl', { n: count })}
                    selected={text === amount}
                    onPress={() => {
                      change({ text: amount });
                      typing.turnTo('text');
                    }}
                  />
                );
              })}
            {units.map((each) => (
              <SelectChip
                key={each}
                label={each}
                selected={each === unit}
                onPress={() => change({ unit: each })}
              />
            ))}
          </ChipRow>
        )}
        <Draws drawn={drawn} />
        {problem && !isUnsure && (
          <Text role="alert" style={styles.name}>
            {problem}
          </Text>
        )}
      </PadPane>
    </>
  );
}

/**
 * An answer that has no cost leaves nothing to warn of, so the toast stays a success. A cost of 0,
 * or a status other than 'costed', turns it into a warning.
 */
const isCosted = ({ status, unit_cost_micros }: ProductionRun) =>
  unit_cost_micros === undefined || (status === 'costed' && unit_cost_micros > 0);

/**
 * Ends in one of three ways: the amount alone when no cost was given, the amount with word that
 * there is no cost at 0, or the amount with the price per unit. That price takes the partial
 * wording when the run is not fully costed.
 */
function doneText(t: ReturnType<typeof useT>, made: ProductionRun, name: string): string {
  const { unit_cost_micros: micros, unit_label, quantity } = made;
  const done = t('production.doneTpl', { name, amount: amountText(quantity, unit_label) });
  if (micros === undefined) return done;
  const about = { price: formatIDRMicros(micros), unit: shortUnit(unit_label) };
  const cost =
    micros === 0
      ? t('production.noCost')
      : t(isCosted(made) ? 'recipe.perUnitTpl' : 'production.costPartTpl', about);
  return `${done} · ${cost}`;
}

interface Drawn {
  component: string;
  name: string;
  need: number;
  /**
   * Null where the stock is unknown, and then no text is shown. Below zero it is what is missing:
   * −3 reads as 3 short.
   */
  left: number | null;
  isShort: boolean;
  /**
   * Kept for its unit label, in which both need and left are written.
   */
  row: RecipeRow;
}

/** What is missing stands first. */
function Draws({ drawn }: { drawn: readonly Drawn[] }) {
  const t = useT();
  const theme = useThemeOnly();
  // The others are scrolled to.
  const showsOne = useIsPadTight();
  // Copied first, because sort works in place and the prop is read-only. Short ones go first, and
  // within each group the order of the draws is kept.
  const sorted = [...drawn].sort((a, b) => Number(b.isShort) - Number(a.isShort));
  return (
    <ScrollView style={[styles.draws, showsOne && styles.one]}>
      {sorted.map(({ component, name, need, left, isShort, row }) => {
        const amount = (quantity: number) => amountText(String(quantity), row.component_unit_label);
        return (
          <View key={component} style={styles.draw}>
            <Text numberOfLines={1} style={styles.name}>
              {name}
            </Text>
            <Text style={[styles.left, { color: isShort ? theme.tonesRose.fg : theme.textMuted }]}>
              {left !== null &&
                t(isShort ? 'production.shortTpl' : 'production.leftTpl', { amount: amount(Math.abs(left)) })}
            </Text>
            <Text style={styles.need}>{amount(need)}</Text>
          </View>
        );
      })}
    </ScrollView>
  );
}

/**
 * A draw is at least 30 high, so `one` leaves room for a single line, while 96 fits three and the
 * edge of a fourth.
 */
const styles = StyleSheet.create({
  draws: { flexGrow: 0, flexShrink: 0, maxHeight: 96 },
  one: { maxHeight: 30 },
  draw: { minHeight: 30, flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  left: { fontSize: 13, lineHeight: 18 },
  need: { minWidth: 64, textAlign: 'right', fontSize: 14, lineHeight: 20, fontWeight: '700' },
});
