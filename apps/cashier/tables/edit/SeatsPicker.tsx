/*
 * Sets a number of seats by chip or by stepper. Both report through `onChange` and hold no state,
 * so the parent's `value` decides what is selected.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { SelectChip } from '../../kit/controls/SelectChip';

/**
 * The limits bind the stepper only; a `value` from outside is not clamped here.
 */
const SEATS_MIN = 1;
const SEATS_MAX = 60;
/**
 * Keep these within the limits above. A value such as 5 selects no chip and shows in the stepper
 * alone.
 */
const USUAL = [2, 4, 6, 8];

/** One tap for the usual tables, a few for any other. */
export function SeatsPicker(props: { value: number; onChange: (seats: number) => void }) {
  const t = useT();
  const { value, onChange } = props;
  return (
    <View testID="seats" style={styles.row}>
      {USUAL.map((seats) => (
        <SelectChip
          key={seats}
          label={String(seats)}
          accessibilityLabel={t('tables.seatsTpl', { n: seats })}
          selected={seats === value}
          onPress={() => onChange(seats)}
        />
      ))}
      <CountStepper count={value} min={SEATS_MIN} max={SEATS_MAX} onChange={onChange} />
    </View>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
