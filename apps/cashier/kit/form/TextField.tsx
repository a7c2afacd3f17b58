import { type Ref, useEffect, useEffectEvent, useState } from 'react';
import type { TextInputProps } from 'react-native';
import { lifecycle } from '../../platform/lifecycle';
import type { IconComponent } from '../icons/I';
import { TextInput, type TextInputHandle } from '../text/TextInput';
import { FieldFrame, fieldStyles } from './FieldFrame';
import { type FieldPurpose, fieldProps } from './fieldPurpose';

type PassedOn = Pick<
  TextInputProps,
  | 'onChangeText'
  | 'placeholder'
  | 'testID'
  | 'maxLength'
  | 'onSubmitEditing'
  | 'submitBehavior'
  | 'autoFocus'
  | 'selectTextOnFocus'
  | 'keyboardType'
  | 'returnKeyType'
  | 'autoCorrect'
  | 'autoCapitalize'
>;

export interface TextFieldProps extends PassedOn {
  value: string;
  prefix?: string;
  prefixIcon?: IconComponent;
  suffix?: string;
  /** Figures of equal width. */
  mono?: boolean;
  editable?: boolean;
  size?: 'md' | 'lg';
  accessibilityLabel?: string;
  onBlur?: () => void;
  /**
   * Whoever wrote has finished, also by leaving the page on which the field stands, or the application: no blur is heard
   * then. May come again for the same text.
   */
  onDone?: () => void;
  purpose?: FieldPurpose;
  inputRef?: Ref<TextInputHandle>;
  /** White on the tray, where it needs no outline. */
  onTray?: boolean;
}

/** Only what was given: an absent setting must not cancel the purpose's own. */
const given = <T extends object>(settings: T) =>
  Object.fromEntries(Object.entries(settings).filter(([, value]) => value !== undefined)) as Partial<T>;

/** One line of text. */
export function TextField({
  prefix,
  prefixIcon,
  suffix,
  mono,
  size,
  accessibilityLabel,
  onBlur,
  onDone,
  purpose,
  inputRef,
  onTray,
  ...input
}: TextFieldProps) {
  const [focused, setFocused] = useState(false);
  const leave = useEffectEvent(() => focused && onDone?.());
  useEffect(() => () => void leave(), []);
  useEffect(() => (focused ? lifecycle.onBackground(() => void leave()) : undefined), [focused]);
  const editable = input.editable !== false && input.onChangeText !== undefined;
  return (
    <FieldFrame
      height={size === 'lg' ? 48 : 44}
      focused={focused}
      editable={editable}
      onTray={onTray}
      prefixIcon={prefixIcon}
      prefix={prefix}
      suffix={suffix}
    >
      <TextInput
        {...fieldProps(purpose)}
        {...given(input)}
        ref={inputRef}
        editable={editable}
        aria-label={accessibilityLabel}
        onFocus={() => setFocused(true)}
        onBlur={() => {
          setFocused(false);
          onBlur?.();
          onDone?.();
        }}
        style={[fieldStyles.input, mono && fieldStyles.mono]}
      />
    </FieldFrame>
  );
}
