/*
 * Shows three numbered lines about the hand-over and leaves the hand-over itself to its caller:
 * the button calls onGo, while back and close both call onBack. The second line depends on the
 * outlet's pay mode. The tick is held here and acted on in the button press, so backing out
 * records nothing.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { HANDOVER_EXPLAINER_KEY } from '../../api/storage/keys';
import { outletPayMode } from '../../cart/payMode';
import { useT } from '../../i18n/I18nProvider';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { SubText, Text } from '../../kit/text/Text';
import { markSeen } from '../../shell/seenMarks';
import { DontShowAgain } from '../DontShowAgain';

/** Before the first hand-over: what guests can do with the device, and how it comes back. */
export function HandOverExplainer(props: { code: string; onGo: () => void; onBack: () => void }) {
  const t = useT();
  const isPaidFirst = outletPayMode(useTillOutlet()) === 'pay_first';
  // Starts ticked, so a cashier who simply presses on isn't shown this again.
  const [isLast, setIsLast] = useState(true);
  const { code, onBack } = props;
  return (
    <ButtonSheet
      title={t('meja.handOver.title', { code })}
      width={480}
      onBack={onBack}
      onClose={onBack}
      label={t('meja.pick.handOver')}
      onPress={() => {
        // Marked before onGo and whatever comes of it: if the hand-over fails, TablePicker finds
        // the mark on the next press and skips the explainer.
        if (isLast) markSeen(HANDOVER_EXPLAINER_KEY);
        props.onGo();
      }}
    >
      <View style={styles.lines}>
        {['line1', isPaidFirst ? 'paidFirst' : 'line2', 'line3'].map((line, at) => (
          <View key={line} style={styles.line}>
            <Text style={[styles.text, styles.number]}>{at + 1}</Text>
            <SubText style={[styles.text, styles.fill]}>{t(`guest.explain.${line}`, { code })}</SubText>
          </View>
        ))}
      </View>
      <DontShowAgain checked={isLast} onChange={setIsLast} />
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  lines: { gap: 12 },
  line: { flexDirection: 'row', gap: 12 },
  number: { width: 16, fontWeight: '700', textAlign: 'center' },
  text: { fontSize: 15, lineHeight: 22 },
  fill: { flex: 1 },
});
