import type { ReactNode } from 'react';
import { KeyboardAvoidingView, Platform, StyleSheet } from 'react-native';
import { screenKeyboardBehavior } from './KeyboardFrame';

/** Fills a modal window as far as the keyboard leaves it free. */
export function ModalKeyboardAvoider({ children }: { children: ReactNode }) {
  return (
    <KeyboardAvoidingView behavior={screenKeyboardBehavior(Platform.OS)} style={StyleSheet.absoluteFill}>
      {children}
    </KeyboardAvoidingView>
  );
}
