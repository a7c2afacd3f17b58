/*
 * Draws a modal's content in React Native's own `Modal`, with a safe area provider inside it to
 * serve the content of that window.
 */
import { Modal, StyleSheet, View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import type { ModalWindowProps } from './modalWindowProps';

export function ModalWindow({ shown, onRequestClose, children }: ModalWindowProps) {
  return (
    // An invisible toolkit window would drop its content, so the content is hidden instead.
    <Modal
      transparent
      animationType="none"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onRequestClose}
    >
      <View style={[styles.fill, !shown && styles.hidden]} pointerEvents={shown ? 'auto' : 'none'}>
        <SafeAreaProvider>{children}</SafeAreaProvider>
      </View>
    </Modal>
  );
}

/**
 * `opacity` only takes the content out of sight; `pointerEvents` above is what keeps touches off
 * it meanwhile.
 */
const styles = StyleSheet.create({ fill: { flex: 1 }, hidden: { opacity: 0 } });
