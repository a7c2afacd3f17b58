/*
 * Offers the reasons for a cancel as chips, with a text field for one that isn't among them. The
 * parent holds the reason as text; this component only remembers whether the field is open and
 * what stands in it. `choose` updates both together, for a tap as well as for each change of the
 * text.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CANCEL_REASON_MAX } from '../../api/bills/lineCancel';
import { useReasonPresets } from '../../api/outlet/reasonPresets';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TextField } from '../../kit/form/TextField';
import { Text } from '../../kit/text/Text';
import { type CancelReason, cancelReasonText, lineCancelReasonOptions } from './cancelReason';

interface ReasonChoice {
  /** As it is sent; empty until there is one. */
  reason: string;
  /**
   * Gets an empty string too, which keeps the parent's button disabled.
   */
  onChange: (reason: string) => void;
}

export function CancelReasons({ reason, onChange }: ReasonChoice) {
  const t = useT();
  // The text field passes the last of these to `choose`, so the `other` option has to stay at the
  // end or typing would close the field.
  const options = lineCancelReasonOptions(useReasonPresets('line_cancel'));
  // Finds the chip for a reason given from outside. A reason that matches none was typed, and
  // opens the field with that text when the sheet comes back from the PIN.
  const isReason = (option: CancelReason) => reason !== '' && cancelReasonText(option, t, '') === reason;
  /** Null while one of the others is chosen. */
  const [typed, setTyped] = useState(reason === '' || options.some(isReason) ? null : reason);
  const choose = (option: CancelReason, text = '') => {
    // Keeps the text as typed, while the parent gets what `cancelReasonText` makes of it.
    setTyped(option.kind === 'other' ? text : null);
    onChange(cancelReasonText(option, t, text));
  };
  return (
    <View style={styles.frame}>
      <Text style={styles.question}>{t('cancelLine.why')}</Text>
      <View role="group" aria-label={t('cancelLine.why')} style={styles.chips}>
        {options.map((option) => {
          const label = option.kind === 'preset' ? option.label : t(option.key);
          const selected = option.kind === 'other' ? typed !== null : typed === null && isReason(option);
          return <SelectChip key={label} label={label} selected={selected} onPress={() => choose(option)} />;
        })}
      </View>
      {typed !== null && (
        <TextField
          autoFocus
          value={typed}
          onChangeText={(text) => choose(options.at(-1)!, text)}
          maxLength={CANCEL_REASON_MAX}
          placeholder={t('lineCancel.notePlaceholder')}
          accessibilityLabel={t('lineCancel.noteA11y')}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { gap: 12 },
  question: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
