import type { Ref } from 'react';
import {
  Platform,
  type TextStyle,
  TextInput as ToolkitInput,
  type TextInputProps as ToolkitInputProps,
} from 'react-native';
import { defaultAutoCorrect } from '../form/fieldPurpose';
import { useIsPhone } from '../phone/useIsPhone';
import { useThemeOnly } from '../theme/useTheme';
import { drawnTextStyle } from './face';
import { LARGEST_TEXT, useTextScaleFactor } from './textScale';
import { useFreedFocus } from './useFreedFocus';

export type TextInputHandle = ToolkitInput;
export interface TextInputProps extends ToolkitInputProps {
  ref?: Ref<ToolkitInput>;
}

// The browser draws its own ring around a field; the field's frame shows the focus instead.
const noOutline = (Platform.OS === 'web' ? { outlineStyle: 'none' } : undefined) as TextStyle | undefined;

/** A phone's browser enlarges the whole page for a field with smaller letters, and leaves it so. */
const LEAST_ON_PHONES = 16;

/** Keeps the focus after Enter when `submitBehavior` says so, or the next barcode would be lost. */
export function TextInput({ style, submitBehavior, ref, ...props }: TextInputProps) {
  const theme = useThemeOnly();
  const drawn = drawnTextStyle(style, useTextScaleFactor(), false);
  const isPhone = useIsPhone();
  if (Platform.OS === 'web' && isPhone) drawn.fontSize = Math.max(LEAST_ON_PHONES, drawn.fontSize ?? 0);
  return (
    <ToolkitInput
      maxFontSizeMultiplier={LARGEST_TEXT}
      placeholderTextColor={theme.textMuted}
      selectionColor={theme.brand}
      blurOnSubmit={submitBehavior === undefined ? undefined : submitBehavior === 'blurAndSubmit'}
      submitBehavior={submitBehavior}
      {...props}
      ref={useFreedFocus(ref, props.autoFocus)}
      autoCorrect={defaultAutoCorrect(props)}
      style={[{ color: theme.text }, drawn, noOutline]}
    />
  );
}
