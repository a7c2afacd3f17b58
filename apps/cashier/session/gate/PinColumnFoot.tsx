/*
 * Chooses one thing to show under the keys, and the order of the checks is the rule: creating a
 * first PIN comes before skipping, skipping before the reset link, and a plain hint is left for
 * everyone else. All it knows of the person comes from the gate; its own state is whether the
 * reset sheet is open.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { MutedText } from '../../kit/text/Text';
import { TextLink } from '../signin/TextLink';
import { GatePinResetSheet } from './GatePinResetSheet';
import type { usePinGate } from './usePinGate';

/** Under the keys: the way on for an owner without a PIN, or with a forgotten one. */
export function PinColumnFoot(props: {
  gate: ReturnType<typeof usePinGate>;
  onCreatePin: () => void;
  onSkip?: () => void;
}) {
  const t = useT();
  const [forgot, setForgot] = useState(false);
  const { needsFirstPin, forgotPinOwnerId: ownerId, entry, selected } = props.gate;
  if (needsFirstPin) return <PrimaryCta label={t('gate.createPin')} onPress={props.onCreatePin} />;
  if (props.onSkip) return <TextLink label={t('gate.skipPin')} onPress={props.onSkip} style={styles.link} />;
  if (!ownerId) {
    // Nobody makes a PIN for an owner or administrator, not even another one.
    const forNewPin = selected?.role === 'Pemilik' ? 'gate.makeOwnPin' : 'gate.askForNewPin';
    // After a wrong PIN a 'Pemilik' reads 'gate.makeOwnPin' and any other role
    // 'gate.askForNewPin'; until then, or after a refusal of another kind, it is
    // 'gate.fourthDigit'.
    const hint = entry.refusal?.wrong ? forNewPin : 'gate.fourthDigit';
    return <MutedText style={styles.hint}>{t(hint)}</MutedText>;
  }
  // The sheet is mounted while forgot is true, so each opening starts without anything left from
  // the last.
  return (
    <View style={styles.link}>
      <TextLink label={t('gate.forgotPin')} onPress={() => setForgot(true)} />
      {forgot && <GatePinResetSheet ownerId={ownerId} onClose={() => setForgot(false)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  hint: { fontSize: 13, lineHeight: 17, textAlign: 'center' },
  link: { alignItems: 'center' },
});
