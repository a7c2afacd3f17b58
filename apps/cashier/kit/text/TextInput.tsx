import type { Ref } from 'react';
import {
  Platform,
  type TextStyle,
  TextInput as ToolkitInput,
  type TextInputProps as ToolkitInputProps,
} from 'react-native';
import { defaultAutoCorrect } from '../form/fieldPurpose';
import { useThemeOnly } from '../theme/useTheme';
import { drawnTextStyle } from './face';
import { useTextScaleFactor } from './textScale';

export type TextInputHandle = ToolkitInput;
export interface TextInputProps extends ToolkitInputProps {
  ref?: Ref<ToolkitInput>;
}

// The browser draws its own ring around a field; the field's frame shows the focus instead.
const noOutline = (Platform.OS === 'web' ? { outlineStyle: 'none' } : undefined) as TextStyle | undefined;

/** Keeps the focus after Enter when `submitBehavior` says so, or the next barcode would be lost. */
export function TextInput({ style, submitBehavior, ...props }: TextInputProps) {
  const theme = useThemeOnly();
  const drawn = drawnTextStyle(style, useTextScaleFactor(), false);
  return (
    <ToolkitInput
      placeholderTextColor={theme.textMuted}
      selectionColor={theme.brand}
      blurOnSubmit={submitBehavior === undefined ? undefined : submitBehavior === 'blurAndSubmit'}
      submitBehavior={submitBehavior}
      {...props}
      autoCorrect={defaultAutoCorrect(props)}
      style={[{ color: theme.text }, drawn, noOutline]}
    />
  );
}
