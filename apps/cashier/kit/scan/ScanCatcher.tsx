import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, TextInput } from 'react-native';
import { useNoModalAbove } from '../modal/appModalStack';
import type { KeyScan } from './scannerKeys';
import { submittedScanText } from './submittedScanText';

/** So long another field may take to get the focus. */
const SETTLE_MS = 250;

/**
 * Hears a connected scanner for as long as it is drawn. Android hands its keys to text fields alone: this one, which
 * nobody sees, has the focus whenever no other field and no sheet needs it.
 */
export function ScanCatcher({ onScan }: { onScan: (scan: KeyScan) => void }) {
  const field = useRef<TextInput>(null);
  const [text, setText] = useState('');
  const isFree = useNoModalAbove();
  const takeFocus = useEffectEvent(() => {
    if (isFree && !TextInput.State.currentlyFocusedInput()) field.current?.focus();
  });
  useEffect(() => {
    if (!isFree) return;
    const timer = setInterval(takeFocus, SETTLE_MS);
    return () => clearInterval(timer);
  }, [isFree]);
  return (
    <TextInput
      ref={field}
      value={text}
      onChangeText={setText}
      showSoftInputOnFocus={false}
      submitBehavior="submit"
      autoCorrect={false}
      autoCapitalize="none"
      caretHidden
      importantForAccessibility="no"
      onSubmitEditing={(event) => {
        const code = submittedScanText(event, text);
        setText('');
        if (code) onScan({ code, wasTyped: false });
      }}
      style={styles.hidden}
    />
  );
}

const styles = StyleSheet.create({ hidden: { position: 'absolute', width: 1, height: 1, opacity: 0 } });
