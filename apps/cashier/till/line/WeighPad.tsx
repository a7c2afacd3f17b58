/*
 * Draws the pad on which a weighed item is entered, as a weight or as the money to spend, with a
 * second figure beside it when pieces are counted too. The typed texts and their numbers live in
 * `entry` and `pieces`; the pad itself only keeps which of the two the keys go to. Pressing,
 * restoring and clearing all reach that one, while the quick chips call `pick` on the entry they
 * belong to.
 */
import { formatLooseAmount } from '@meradin/domain/money/looseAmount';
import { formatWeighedQty, formatWeighedRate } from '@meradin/domain/money/weighedRate';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { SelectChip } from '../../kit/controls/SelectChip';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { fmtStock } from '../../kit/format/quantity';
import { Press } from '../../kit/Press';
import { PadFigure } from '../../kit/pad/PadFigure';
import { PadGrid } from '../../kit/pad/PadGrid';
import type { PadKey } from '../../kit/pad/padKeys';
import { padReadout } from '../../kit/pad/padReadout';
import { useIsPadTight } from '../../kit/pad/padRoom';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { PiecesEntry } from './usePieces';
import type { WeighEntry } from './useWeighing';

/**
 * Quick counts of pieces, which take the place of the weights or amounts while pieces are typed.
 */
const FEW = [1, 2, 3, 4];

/** What it weighs, or what the guest wants to spend. */
export function WeighPad(props: {
  entry: WeighEntry;
  /**
   * For one unit of the weight, without what the options add.
   */
  price: number;
  /** What there is of it, where no more can be sold. */
  left: number | undefined;
  /** Of what is counted in them, too. */
  pieces?: PiecesEntry;
  /**
   * Comes from the sheet, which gives 56 where pad and choices stand side by side and 48
   * otherwise.
   */
  keyHeight: number;
  onEnter: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { entry, price, pieces, left } = props;
  // Turned on only by the pieces figure, which is drawn only where there are `pieces`; the
  // `pieces!` of the chips leans on that.
  const [counts, setCounts] = useState(false);
  const isTight = useIsPadTight();
  // `text` is what was typed and `qty` the weight that follows from it. By amount they differ:
  // 50,000 for fish at 12,000 with 5,000 of options gives (50,000 - 5,000) / 12,000 = 3.75.
  const { by, text, unit, qty } = entry;
  const isWeight = by === 'weight';
  const countText = pieces ? `${pieces.count} ${pieces.label}` : '';
  // Falls back to the weight if `pieces` is missing while `counts` is still set.
  const typed = counts && pieces ? pieces : entry;
  // `formatLooseAmount` gives the number and its unit together, so the label must take both from
  // it. Amounts of money stay bare to fit the chip; their currency goes into the accessibility
  // label.
  const chipLabel = (value: number) => {
    if (!isWeight) return fmtNum(value);
    const { big, unitLabel } = formatLooseAmount(value, unit);
    return `${big} ${unitLabel}`;
  };
  const weightText = isWeight ? padReadout(text, 'decimal', unit) : padReadout(text, 'money');
  // Made once, as it stands either alone or, with pieces, inside a button that moves the keys back
  // to it.
  const figure = (
    <PadFigure offered={entry.fresh && text !== ''} idle={counts}>
      {weightText}
    </PadFigure>
  );
  // A quick chip shows as selected only while its value stands untouched; typed text has a decimal
  // comma, so 0.5 is compared as "0,5". The grid is keyed by mode and starts afresh when weight
  // and amount are switched. Its extra key follows what is typed: a comma for weights, 000 for
  // money, none for pieces. More than is left turns the stock text rose but blocks nothing here.
  return (
    <View style={styles.pad}>
      <SegmentedTabs
        fullWidth
        segments={[
          { id: 'weight', label: t('weigh.byWeight') },
          { id: 'amount', label: t('weigh.byAmount') },
        ]}
        value={by}
        onChange={entry.switchTo}
      />
      {pieces ? (
        <View style={styles.figures}>
          <Press
            label={`${t(isWeight ? 'weigh.byWeight' : 'weigh.byAmount')}, ${weightText}`}
            selected={!counts}
            onPress={() => setCounts(false)}
            style={styles.weight}
          >
            {figure}
          </Press>
          <Press label={countText} selected={counts} onPress={() => setCounts(true)} style={styles.pieces}>
            <PadFigure offered={pieces.fresh} idle={!counts}>
              {countText}
            </PadFigure>
          </Press>
        </View>
      ) : (
        figure
      )}
      <SubText style={styles.line} aria-live="polite">
        {isWeight || qty === 0
          ? formatWeighedRate(price, unit)
          : t('weigh.getsTpl', { qty: formatWeighedQty(qty, unit), rate: formatWeighedRate(price, unit) })}
        {left !== undefined && (
          <Text style={[styles.line, { color: qty > left ? theme.tonesRose.fg : theme.textSub }]}>
            {` · ${t('till.leftTpl', { n: fmtStock(left, unit) })}`}
          </Text>
        )}
      </SubText>
      {!isTight && (
        <View style={styles.quick}>
          {counts &&
            FEW.map((count) => (
              <SelectChip
                key={count}
                label={`${count} ${pieces!.label}`}
                selected={pieces!.fresh && pieces!.count === count}
                onPress={() => pieces!.pick(count)}
                style={styles.chip}
              />
            ))}
          {(counts ? [] : entry.quick).map((value) => (
            <SelectChip
              key={value}
              label={chipLabel(value)}
              accessibilityLabel={isWeight ? undefined : fmtIDR(value)}
              selected={entry.fresh && text === String(value).replace('.', ',')}
              onPress={() => entry.pick(value)}
              style={styles.chip}
            />
          ))}
        </View>
      )}
      <PadGrid
        key={by}
        onKey={(key) => typed.press(key as PadKey)}
        restore={typed.restore}
        onEnter={props.onEnter}
        onHoldBack={() => typed.press('clear')}
        left={counts ? undefined : isWeight ? { k: ',', label: t('pad.comma') } : { k: '000' }}
        keyHeight={props.keyHeight}
      />
    </View>
  );
}

/**
 * The weight gets three parts of the row and the pieces two, as its text is usually the longer
 * one.
 */
const styles = StyleSheet.create({
  pad: { gap: 10 },
  figures: { flexDirection: 'row', gap: 8 },
  weight: { flex: 3 },
  pieces: { flex: 2 },
  line: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  quick: { flexDirection: 'row', gap: 8 },
  chip: { flex: 1, paddingHorizontal: 4 },
});
