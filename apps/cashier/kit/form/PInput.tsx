/*
 * Wraps the text input in a field frame for phone forms, adding a digit filter and keyboard
 * handling on focus. Typed text goes up through `onChange` and comes back as `value`, so the
 * parent holds the text; only the focus that the frame shows is kept here. A focus passes through
 * the keyboard cycle first, and counts only if the cycle does not take it over.
 */
import { type Ref, useRef, useState } from 'react';
import type { TextInputProps } from 'react-native';
import { useKeyboardCycleOnFocus } from '../sheet/sheetKeyboard';
import { TextInput, type TextInputHandle } from '../text/TextInput';
import { usePhoneTheme } from '../theme/phoneTheme';
import { digitsAfter } from './digitsAfter';
import { FieldFrame, fieldStyles } from './FieldFrame';

type PassedOn = Pick<
  TextInputProps,
  | 'placeholder'
  | 'multiline'
  | 'keyboardType'
  | 'testID'
  | 'maxLength'
  | 'autoCapitalize'
  | 'returnKeyType'
  | 'onSubmitEditing'
  | 'autoFocus'
>;

export interface PInputProps extends PassedOn {
  value: string;
  onChange: (text: string) => void;
  prefix?: string;
  suffix?: string;
  mono?: boolean;
  /** Takes digits only. */
  num?: boolean;
  editable?: boolean;
  onFocus?: () => void;
  onBlur?: () => void;
  /** Never puts the keyboard away to change its kind. */
  noKeyboardCycle?: boolean;
  accessibilityLabel?: string;
  inputRef?: Ref<TextInputHandle>;
}

/**
 * Serves both kinds of ref, and passes on the null of a detached input too.
 */
function hand(ref: Ref<TextInputHandle> | undefined, input: TextInputHandle | null) {
  if (typeof ref === 'function') ref(input);
  else if (ref) ref.current = input;
}

/** The text field of the phone's forms. */
export function PInput({
  value,
  onChange,
  prefix,
  suffix,
  mono,
  num,
  editable = true,
  onFocus,
  onBlur,
  noKeyboardCycle,
  accessibilityLabel,
  inputRef,
  ...input
}: PInputProps) {
  const { fontMono } = usePhoneTheme();
  const [focused, setFocused] = useState(false);
  const field = useRef<TextInputHandle>(null);
  const cycleKeyboard = useKeyboardCycleOnFocus();
  // `num` wins over a given `keyboardType`. The input and the keyboard cycle must get the same
  // kind, so it is worked out once.
  const keyboardType = num ? 'number-pad' : input.keyboardType;
  return (
    <FieldFrame
      height={48}
      focused={focused && editable}
      editable={editable}
      multiline={input.multiline}
      prefix={prefix}
      suffix={suffix}
    >
      <TextInput
        {...input}
        ref={(handle) => {
          // An input takes one ref, but both the keyboard cycle and the caller need the handle.
          field.current = handle;
          hand(inputRef, handle);
        }}
        value={value}
        onChangeText={(text) => onChange(num ? digitsAfter(value, text) : text)}
        editable={editable}
        keyboardType={keyboardType}
        autoCorrect={false}
        aria-label={accessibilityLabel}
        onFocus={(event) => {
          // With `autoFocus` the focus comes before the reference.
          if (cycleKeyboard(field.current ?? event.currentTarget, keyboardType, noKeyboardCycle)) return;
          // Not reached while the keyboard changes its kind, so the caller hears only the focus
          // that follows.
          setFocused(true);
          onFocus?.();
        }}
        onBlur={() => {
          setFocused(false);
          onBlur?.();
        }}
        style={[
          fieldStyles.input,
          input.multiline && [fieldStyles.area, { minHeight: 88 }],
          mono && { fontFamily: fontMono },
        ]}
      />
    </FieldFrame>
  );
}
