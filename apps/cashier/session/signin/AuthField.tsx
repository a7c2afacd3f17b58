/*
 * Draws one labelled text field with an optional icon, a helper text and, for passwords, a button
 * that shows what was typed. The text belongs to the caller; only the focus and the visibility are
 * kept here. `fieldProps` supplies settings for the purpose, and the caller's own props are spread
 * after them, so they win.
 */
import { type Ref, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { type FieldPurpose, fieldProps } from '../../kit/form/fieldPurpose';
import { I, type IconComponent } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { TextInput, type TextInputHandle, type TextInputProps } from '../../kit/text/TextInput';
import { useThemeOnly } from '../../kit/theme/useTheme';

/**
 * The props that a caller may hand straight to the inner field. `onFocus`, `onBlur` and
 * `secureTextEntry` aren't among them, because `AuthField` sets those itself.
 */
type PassedOn = Pick<
  TextInputProps,
  | 'value'
  | 'onChangeText'
  | 'placeholder'
  | 'autoFocus'
  | 'autoComplete'
  | 'inputMode'
  | 'editable'
  | 'maxLength'
  | 'onSubmitEditing'
  | 'returnKeyType'
  | 'submitBehavior'
>;

/** A large field with its label. Where it takes a password, it can show it. */
export function AuthField(
  props: PassedOn & {
    label: string;
    icon?: IconComponent;
    purpose?: FieldPurpose;
    /** What is wrong with the text, or what it is for. */
    helper?: string;
    helperTone?: 'bad' | 'muted';
    inputRef?: Ref<TextInputHandle>;
    style?: StyleProp<ViewStyle>;
  },
) {
  const { label, icon: Icon, purpose, helper, helperTone = 'muted', inputRef, style, ...input } = props;
  const theme = useThemeOnly();
  const [focused, setFocused] = useState(false);
  const [revealed, setRevealed] = useState(false);
  const field = useRef<TextInputHandle>(null);
  const isSecret = purpose === 'password' || purpose === 'newPassword';
  // A bad tone without a helper text doesn't count, so a rose edge comes with words that explain
  // it.
  const isBad = Boolean(helper) && helperTone === 'bad';
  // The error outranks the focus: the edge stays rose while the person corrects the text, for as
  // long as the caller keeps the bad helper.
  const edge = isBad ? theme.tonesRose.fg : focused ? theme.activeAccent : theme.chipBorder;
  return (
    <View style={style}>
      <Text style={styles.label}>{label}</Text>
      <View style={[styles.box, { borderColor: edge, backgroundColor: theme.surface }]}>
        {Icon && (
          <View style={styles.icon}>
            <Icon color={focused ? theme.brandText : theme.textMuted} />
          </View>
        )}
        <TextInput
          {...fieldProps(purpose)}
          {...input}
          ref={(handle) => {
            // The field takes one ref, but two sides need the handle: the reveal button below and
            // the caller, whose ref may be a function or an object. When the field goes, React
            // calls this with null, which clears both.
            field.current = handle;
            if (typeof inputRef === 'function') inputRef(handle);
            else if (inputRef) inputRef.current = handle;
          }}
          {...(isSecret && { secureTextEntry: !revealed })}
          aria-label={label}
          onFocus={() => setFocused(true)}
          onBlur={() => setFocused(false)}
          style={[styles.input, Icon && styles.afterIcon]}
        />
        {isSecret && (
          <RevealButton
            revealed={revealed}
            onPress={() => {
              setRevealed(!revealed);
              // Puts the focus back into the field after the press, so that typing can go on
              // without another tap.
              field.current?.focus();
            }}
          />
        )}
      </View>
      {helper && (
        <Text
          role={isBad ? 'alert' : undefined}
          style={[styles.helper, { color: isBad ? theme.tonesRose.fg : theme.textMuted }]}
        >
          {helper}
        </Text>
      )}
    </View>
  );
}

function RevealButton({ revealed, onPress }: { revealed: boolean; onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  // Drawing and label both tell what a press will do, not how things stand: `EyeOff` is there
  // while the text is visible.
  const Drawing = revealed ? I.EyeOff : I.Eye;
  return (
    <Press
      label={t(revealed ? 'signup.password.hideA11y' : 'signup.password.showA11y')}
      onPress={onPress}
      style={styles.reveal}
    >
      <Drawing color={theme.textSub} />
    </Press>
  );
}

/**
 * On the web an input keeps a width of its own inside a row; `minWidth: 0` lets it shrink, so that
 * it doesn't push the reveal button out of a narrow box.
 */
const styles = StyleSheet.create({
  label: { marginBottom: 8, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  box: {
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    paddingRight: 3,
    borderRadius: 14,
    borderWidth: 1.5,
  },
  icon: { position: 'absolute', left: 15, pointerEvents: 'none' },
  input: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingVertical: 0,
    paddingLeft: 15,
    paddingRight: 8,
    fontSize: 17,
    fontWeight: '500',
  },
  // The text field reaches under the icon, so that a tap there starts typing, too.
  afterIcon: { paddingLeft: 47 },
  reveal: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  helper: { marginTop: 6, fontSize: 13, lineHeight: 18 },
});
