import { moduleState } from '@meradin/domain/outlet/moduleState';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { type Rule, RuleRows } from '../../../kit/settings/RuleRows';
import { changeDraft } from '../editorStore';
import { useDraft } from '../useDraft';

const RULES: readonly Rule<'readyHours'>[] = [
  {
    field: 'readyHours',
    type: 'count',
    unit: 'titipanItem.hours',
    max: 8_760,
    none: 'titipanItem.asItem',
    hasDesc: true,
  },
];

/** When a customer who leaves something here may come back for it. */
export function ReadyRow() {
  const { kind, turnaroundMin } = useDraft();
  const hasDropOffs = moduleState(useTillOutlet(), 'titipan') === 'on';
  if (kind !== 'service' || !hasDropOffs) return null;
  return (
    <View style={styles.row}>
      <RuleRows
        inForm
        prefix="titipanItem"
        rules={RULES}
        values={{ readyHours: turnaroundMin / 60 }}
        onChange={(_, hours) => changeDraft({ turnaroundMin: Math.round(Number(hours) * 60) })}
      />
    </View>
  );
}

const styles = StyleSheet.create({ row: { marginBottom: 12 } });
