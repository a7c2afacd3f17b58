/*
 * Offers a set of punch kinds and reports the one tapped; the choice itself stays with the caller,
 * through `value` and `onChange`. kindsBeside picks the set from the kind first tapped, so 'in',
 * 'out' and null give two kinds and either break kind gives all four.
 */
import type { PunchKind } from '@meradin/wire/hr/attendance';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { SelectChip } from '../../kit/controls/SelectChip';
import { useIsPhone } from '../../kit/phone/useIsPhone';

const WORK: readonly PunchKind[] = ['in', 'out'];
const ALL: readonly PunchKind[] = [...WORK, 'break_start', 'break_end'];

/** Among which somebody chooses who has tapped this: breaks only come in where they are tapped. */
export const kindsBeside = (kind: PunchKind | null) => (kind?.startsWith('break') ? ALL : WORK);

/** What somebody taps or has tapped: coming, leaving, and where breaks count, those. */
export function KindChoice(props: {
  kinds: readonly PunchKind[];
  value: PunchKind | null;
  onChange: (kind: PunchKind) => void;
}) {
  const { kinds, value, onChange } = props;
  const t = useT();
  const isPhone = useIsPhone();
  // Two kinds fit side by side even on a phone. Four do so only on wider screens; on a phone they
  // become chips, two to a row, because two of 46% and the gap fill a line.
  if (!isPhone || kinds.length < 3) {
    const segments = kinds.map((id) => ({ id, label: t(`hr.kind.${id}`) }));
    return <SegmentedTabs fullWidth value={value} onChange={onChange} segments={segments} />;
  }
  return (
    <View role="radiogroup" style={styles.chips}>
      {kinds.map((id) => (
        <SelectChip
          key={id}
          label={t(`hr.kind.${id}`)}
          selected={id === value}
          onPress={() => onChange(id)}
          style={styles.chip}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  chip: { flexBasis: '46%', flexGrow: 1, paddingHorizontal: 8 },
});
