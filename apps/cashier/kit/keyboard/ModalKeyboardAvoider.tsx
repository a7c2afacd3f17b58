import type { ReactNode } from 'react';
import { KeyboardAvoidingView, Platform, StyleSheet } from 'react-native';
import { useNoModalAbove } from '../modal/appModalStack';
import { screenKeyboardBehavior } from './KeyboardFrame';

/** Fills a modal window as far as the keyboard leaves it free. */
export function ModalKeyboardAvoider({ children }: { children: ReactNode }) {
  return (
    <KeyboardAvoidingView
      enabled={useNoModalAbove()}
      behavior={screenKeyboardBehavior(Platform.OS)}
      style={StyleSheet.absoluteFill}
    >
      {children}
    </KeyboardAvoidingView>
  );
}
