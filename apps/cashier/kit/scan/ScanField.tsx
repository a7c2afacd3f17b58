import { cleanLine } from '@meradin/domain/text/cleanLine';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, TextInput } from 'react-native';
// biome-ignore lint/suspicious/noReactNativeDeepImports: it has no public way
import TextInputState from 'react-native/Libraries/Components/TextInput/TextInputState';
import { createStore, useStore } from '../../platform/createStore';
import { lifecycle } from '../../platform/lifecycle';
import { focusedField } from '../keyboard/focusedField';
import { useFreedFocus } from '../text/useFreedFocus';
import { hearScan, SHORTEST_SCAN, useAwaitsScans } from './scanListeners';

const { focusTextInput, blurTextInput } = TextInput.State;

/** So long another field may take to get the focus. */
const SETTLE_MS = 250;

/** In the order in which their windows opened: keys go to the last. */
const windows = createStore<readonly object[]>([], 'device');

/**
 * Where a connected scanner types. Android hands its keys to what has the focus in the window in front: each window has
 * this field, which nobody sees. Without it, a code would go nowhere, and its Enter press a button. It stands first in its
 * window: there Android looks when a field has lost the focus, and a scanner's second Enter is quicker than we are.
 */
export function ScanField() {
  // A field below this window may keep the focus there, though no key reaches it.
  const [below] = useState(focusedField);
  const isAwaited = useAwaitsScans();
  const [me] = useState(() => ({}));
  const isInFront = useStore(windows, (all) => all.at(-1) === me);
  useEffect(() => {
    windows.set((all) => [...all, me]);
    return () => windows.set((all) => all.filter((each) => each !== me));
  }, [me]);
  return isAwaited && isInFront ? <Field below={below} /> : null;
}

function Field({ below }: { below: ReturnType<typeof focusedField> }) {
  const field = useRef<TextInput>(null);
  const [text, setText] = useState('');
  /** What was heard already, and may still stand before the next code. */
  const heard = useRef('');
  const takeFocus = useEffectEvent(() => {
    const focused = focusedField();
    if (!lifecycle.isForeground() || (focused && focused !== below)) return;
    if (focused) blurTextInput(focused);
    focusTextInput(field.current!);
  });
  // Up to Android 10, lists take each press for one that closes the keyboard, as long as a field has the focus. It counts as
  // one again with each letter. Its own `focus` and `blur` do nothing from here on.
  useEffect(() => TextInputState.unregisterInput(field.current!));
  useEffect(() => {
    const timer = setInterval(takeFocus, SETTLE_MS);
    // Android shows its keyboard to whoever comes back to a field, also to this one.
    const end = lifecycle.onBackground(() => blurTextInput(field.current!));
    return () => {
      clearInterval(timer);
      end();
    };
  }, []);
  return (
    <TextInput
      ref={useFreedFocus(field)}
      value={text}
      onChangeText={(typed) => {
        const goesOn = typed.length > heard.current.length && typed.startsWith(heard.current);
        if (!goesOn) heard.current = '';
        setText(typed);
      }}
      showSoftInputOnFocus={false}
      submitBehavior="submit"
      autoCorrect={false}
      autoCapitalize="none"
      caretHidden
      importantForAccessibility="no"
      onSubmitEditing={({ nativeEvent }) => {
        // Some scanners send Enter twice, before the field is empty.
        const code = cleanLine(nativeEvent.text.slice(heard.current.length));
        heard.current = nativeEvent.text;
        setText('');
        if (code.length >= SHORTEST_SCAN) hearScan({ code, wasTyped: false });
      }}
      style={styles.hidden}
    />
  );
}

const styles = StyleSheet.create({ hidden: { position: 'absolute', width: 1, height: 1, opacity: 0 } });
