/*
 * Draws the rows of an order that is being edited: lines that stand on it already, and work added
 * in this draft. Neither kind keeps state of its own. A tap, or the answer of a pad that the owner
 * opens, becomes a function from draft to draft and goes up through onChange, and the new draft
 * comes back down as props. Both share Row, which sets out the name, the controls, the amounts and
 * the bin.
 */
import { priceOfLine } from '@meradin/domain/titipan/goodsTotals';
import type { TitipanLine } from '@meradin/wire/titipan/titipanRow';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { GhostButton } from '../../kit/controls/GhostButton';
import { IconButton } from '../../kit/controls/IconButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { kilograms } from '../../kit/format/kilograms';
import { fmtQty } from '../../kit/format/quantity';
import { I } from '../../kit/icons/I';
import { Rupiah } from '../../kit/text/Rupiah';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { bagsOfLine, type Draft, unitPriceOf, withBags, withPrice } from './draft';
import { type Added, priceOfAdded } from './picks';

/**
 * It takes a function and not a finished draft, because a pad may answer long after the row was
 * drawn: the change can then build on the draft as it stands at that time.
 */
type Change = (change: (draft: Draft) => Draft) => void;

/** What stands on the order: its bags are weighed anew by a tap, and it goes by the bin, or comes back. */
export function LineRow(props: {
  line: TitipanLine;
  name: string;
  draft: Draft;
  /** What it costs then. */
  amount: number;
  onChange: Change;
  /** Missing where nothing is weighed anew. */
  onWeigh?: (grams: number, onWeight: (grams: number) => void) => void;
  /** One piece of it costs something else. */
  onPrice: (price: number, onPrice: (price: number) => void) => void;
}) {
  const t = useT();
  const { line, name, draft, onChange, onWeigh } = props;
  const isGone = draft.removed.includes(line.id);
  // Weights in the draft win over those of the line. A new weight replaces its bag by place in a
  // copy of the list: with [3000, 4500], a tap on the second and a weight of 4200 hand [3000,
  // 4200] to withBags.
  const bags = draft.bags[line.id] ?? bagsOfLine(line);
  const quantity = Number(line.quantity);
  const before = priceOfLine(line);
  // A price for what a session pays may be meant on top of it: who would rather pay has it taken off and added anew.
  const hasPrice = !line.measured_grams && !line.uses_session;
  // Removing notes the id and leaves the draft's bags and prices alone, so a line that comes back
  // still has what was changed on it. The filter drops each copy of the id, should it have been
  // noted twice.
  const toggle = () =>
    onChange((now) => ({
      ...now,
      removed: isGone ? now.removed.filter((id) => id !== line.id) : [...now.removed, line.id],
    }));
  // A line that cost 40000 and now costs 35000 shows the first struck out beside the second. Once
  // it is removed both amounts are 40000, so Row shows just one, struck out with the name. A
  // weighed line has no bin where onWeigh is missing.
  return (
    <Row
      name={quantity > 1 ? `${name} ×${fmtQty(quantity)}` : name}
      isGone={isGone}
      was={before}
      amount={isGone ? before : props.amount}
      {...((onWeigh || !line.measured_grams) && { onRemove: toggle })}
    >
      {!isGone && hasPrice && (
        <GhostButton
          onPress={() =>
            props.onPrice(draft.prices[line.id] ?? unitPriceOf(line), (price) =>
              onChange((now) => withPrice(now, line, price)),
            )
          }
        >
          {t('titipanEstimate.price')}
        </GhostButton>
      )}
      {!isGone &&
        onWeigh &&
        line.measured_grams &&
        bags.map((grams, at) => (
          <SelectChip
            // biome-ignore lint/suspicious/noArrayIndexKey: a bag is its place.
            key={at}
            label={`${kilograms(grams)} kg`}
            selected={false}
            height={36}
            onPress={() =>
              onWeigh(grams, (weight) =>
                onChange((now) => withBags(now, line, bags.toSpliced(at, 1, weight))),
              )
            }
          />
        ))}
    </Row>
  );
}

/**
 * Unlike a line of the order, added work that is removed leaves the draft altogether: there is no
 * mark to undo, and it has to be picked again.
 */
export function AddedRow(props: {
  added: Added;
  onChange: Change;
  onPrice: (price: number, onPrice: (price: number) => void) => void;
}) {
  const t = useT();
  const { added, onChange } = props;
  const edit = (change: (all: readonly Added[]) => readonly Added[]) =>
    onChange((now) => ({ ...now, added: change(now.added) }));
  // Finds the work by id and not by place, so a late answer can't land on a neighbour. If the row
  // has been removed meanwhile, nothing matches and the list keeps its contents.
  const change = (more: Partial<Added>) =>
    edit((all) => all.map((each) => (each.id === added.id ? { ...each, ...more } : each)));
  // Work with bags shows its weights and offers neither count nor price. For the rest the count
  // stops at 1, so the bin is the way to get rid of it, and a price from the pad is marked as
  // typed.
  return (
    <Row
      name={added.name}
      amount={priceOfAdded(added)}
      onRemove={() => edit((all) => all.filter(({ id }) => id !== added.id))}
    >
      {added.bags ? (
        <Text style={styles.weight}>{`${added.bags.map(kilograms).join(' + ')} kg`}</Text>
      ) : (
        <>
          <CountStepper
            count={added.quantity}
            min={1}
            max={999}
            onChange={(quantity) => change({ quantity })}
          />
          <GhostButton
            onPress={() => props.onPrice(added.price, (price) => change({ price, isTyped: true }))}
          >
            {t('titipanEstimate.price')}
          </GhostButton>
        </>
      )}
    </Row>
  );
}

function Row(props: {
  name: string;
  was?: number;
  amount: number;
  isGone?: boolean;
  onRemove?: () => void;
  children?: ReactNode;
}) {
  const t = useT();
  const theme = useThemeOnly();
  // Without `was` the old amount equals the new one, so no struck-out price appears. Added work
  // relies on this.
  const { name, amount, was = amount, isGone = false } = props;
  const Icon = isGone ? I.RotateCcw : I.Trash;
  // False while the row stands, which a style list ignores.
  const muted = isGone && [styles.gone, { color: theme.textMuted }];
  return (
    <View style={[styles.row, { borderColor: theme.rowRule }]}>
      <View style={styles.what}>
        <Text style={[styles.name, muted]}>{name}</Text>
        {props.children}
      </View>
      {was !== amount && <Rupiah amount={was} style={[styles.gone, { color: theme.textMuted }]} />}
      <Rupiah amount={amount} style={[styles.amount, muted]} />
      {props.onRemove && (
        <IconButton
          icon={Icon}
          label={t(isGone ? 'titipanEdit.backTpl' : 'titipanEdit.removeTpl', { name })}
          onPress={props.onRemove}
        />
      )}
    </View>
  );
}

/**
 * The style `gone` strikes out a removed row and also the old price of one that stays. The wrap in
 * `what` lets a line with many bags grow downwards instead of pushing the amounts aside.
 */
const styles = StyleSheet.create({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 10, borderBottomWidth: 1 },
  what: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 8,
    paddingVertical: 8,
  },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  weight: { fontSize: 14, lineHeight: 18 },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  gone: { textDecorationLine: 'line-through' },
});
