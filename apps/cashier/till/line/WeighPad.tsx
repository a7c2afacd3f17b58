import { formatLooseAmount } from '@meradin/domain/money/looseAmount';
import { formatWeighedQty, formatWeighedRate } from '@meradin/domain/money/weighedRate';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { SelectChip } from '../../kit/controls/SelectChip';
import { fmtIDR, fmtNum } from '../../kit/format/money';
import { PadFigure } from '../../kit/pad/PadFigure';
import { PadGrid } from '../../kit/pad/PadGrid';
import type { PadKey } from '../../kit/pad/padKeys';
import { padReadout } from '../../kit/pad/padReadout';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { WeighEntry } from './useWeighing';

/** What it weighs, or what the guest wants to spend. */
export function WeighPad(props: {
  entry: WeighEntry;
  price: number;
  keyHeight: number;
  onEnter: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { entry, price } = props;
  const { by, text, unit, qty } = entry;
  const isWeight = by === 'weight';
  const chipLabel = (value: number) => {
    if (!isWeight) return fmtNum(value);
    const { big, unitLabel } = formatLooseAmount(value, unit);
    return `${big} ${unitLabel}`;
  };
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
      <PadFigure offered={entry.fresh && text !== ''}>
        {isWeight ? padReadout(text, 'decimal', unit) : padReadout(text, 'money')}
      </PadFigure>
      <Text style={[styles.line, { color: theme.textSub }]} aria-live="polite">
        {isWeight || qty === 0
          ? formatWeighedRate(price, unit)
          : t('weigh.getsTpl', { qty: formatWeighedQty(qty, unit), rate: formatWeighedRate(price, unit) })}
      </Text>
      <View style={styles.quick}>
        {entry.quick.map((value) => (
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
      <PadGrid
        key={by}
        onKey={(key) => entry.press(key as PadKey)}
        onEnter={props.onEnter}
        onHoldBack={() => entry.press('clear')}
        left={isWeight ? { k: ',', label: t('pad.comma') } : { k: '000' }}
        keyHeight={props.keyHeight}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  pad: { gap: 10 },
  line: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  quick: { flexDirection: 'row', gap: 8 },
  chip: { flex: 1, paddingHorizontal: 4 },
});
