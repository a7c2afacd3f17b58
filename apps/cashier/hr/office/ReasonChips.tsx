/*
 * Offers reasons as chips, with a text field for the one called other, and holds no state itself:
 * each press or keystroke hands a whole new Reason to the parent. The same Reason goes through
 * isReason to decide whether it will do, and through reasonText to become the words that are sent.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';

/**
 * The order here is the order of the chips. Each id needs a text under hr.reason.
 */
export const REASONS = ['forgot', 'face', 'wrong', 'double', 'other'] as const;
/** Of what is all right as it is. */
export const SEEN_REASONS = ['checked', 'other'] as const;
export type ReasonId = (typeof REASONS)[number] | (typeof SEEN_REASONS)[number];

export interface Reason {
  id: ReasonId;
  /**
   * Kept when another chip is pressed, so that going back to other brings the typed words back. It
   * counts for other alone.
   */
  text: string;
}

/**
 * Three blanks under other are no reason; wrong with an empty text is one.
 */
export const isReason = ({ id, text }: Reason): boolean => id !== 'other' || text.trim() !== '';
/** As whoever asks later reads it. */
export const reasonText = ({ id, text }: Reason, t: Translate): string =>
  id === 'other' ? text.trim() : t(`hr.reason.${id}`);

/** Why somebody puts the hours of another person right. */
export function ReasonChips(props: {
  /**
   * If reason.id isn't among these, no chip is selected, though isReason may still accept it.
   */
  offered: readonly ReasonId[];
  reason: Reason;
  onChange: (reason: Reason) => void;
}) {
  const t = useT();
  const { reason, onChange } = props;
  return (
    <>
      <View role="radiogroup" style={styles.chips}>
        {props.offered.map((id) => (
          <SelectChip
            key={id}
            label={t(`hr.reason.${id}`)}
            selected={reason.id === id}
            onPress={() => onChange({ ...reason, id })}
            style={styles.chip}
          />
        ))}
      </View>
      {reason.id === 'other' && (
        <TextField
          value={reason.text}
          onChangeText={(text) => onChange({ ...reason, text })}
          placeholder={t('hr.reason.text')}
          accessibilityLabel={t('hr.reason.text')}
          maxLength={200}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  // All of them in one row of the pane.
  chip: { paddingHorizontal: 8, flexGrow: 1 },
});
