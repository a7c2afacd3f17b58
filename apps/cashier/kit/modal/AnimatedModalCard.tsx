import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ModalKeyboardAvoider } from '../keyboard/ModalKeyboardAvoider';
import { useToastHeight } from '../toast/useToast';
import { Backdrop } from './Backdrop';

/** Places a card over the darkened screen of a modal window. */
export function AnimatedModalCard(props: {
  /** Without it a tap beside the card does nothing. */
  dismiss?: () => void;
  backdrop?: string;
  anchor?: 'center' | 'bottom';
  children: ReactNode;
}) {
  const toastHeight = useToastHeight();
  return (
    <ModalKeyboardAvoider>
      <Backdrop color={props.backdrop} onPress={props.dismiss} />
      <View style={[styles.place, props.anchor === 'bottom' && styles.bottom, { paddingTop: toastHeight }]}>
        {props.children}
      </View>
    </ModalKeyboardAvoider>
  );
}

const styles = StyleSheet.create({
  place: { flex: 1, alignItems: 'center', justifyContent: 'center', pointerEvents: 'box-none' },
  bottom: { justifyContent: 'flex-end' },
});
