/*
 * Shows a framed input for several lines, whose least height follows from `rows` and whose
 * keyboard, spelling and autofill defaults follow from `purpose`. The caller holds the text; only
 * the focus is kept here, for the frame.
 */
import { useState } from 'react';
import { TextInput } from '../text/TextInput';
import { FieldFrame, fieldStyles } from './FieldFrame';
import { type FieldPurpose, fieldProps } from './fieldPurpose';

const LINE = 22;

/** Several lines of text. */
export function TextAreaField(props: {
  value: string;
  onChangeText?: (text: string) => void;
  rows?: number;
  placeholder?: string;
  purpose?: FieldPurpose;
  autoCorrect?: boolean;
  autoCapitalize?: 'none' | 'sentences' | 'words' | 'characters';
  maxLength?: number;
  testID?: string;
  accessibilityLabel?: string;
}) {
  const [focused, setFocused] = useState(false);
  // Spread onto the input first, so that explicit props win. `??` falls back to these only for an
  // absent setting: a given `false` for `autoCorrect` holds.
  const usual = fieldProps(props.purpose);
  // Without a handler nothing could take up a change, so the field is read-only.
  const editable = props.onChangeText !== undefined;
  // The default of three rows gives 3 * 22 + 20 = 86.
  const height = (props.rows ?? 3) * LINE + 20;
  return (
    <FieldFrame height={height} focused={focused} editable={editable} multiline>
      <TextInput
        {...usual}
        multiline
        value={props.value}
        onChangeText={props.onChangeText}
        editable={editable}
        placeholder={props.placeholder}
        autoCorrect={props.autoCorrect ?? usual.autoCorrect}
        autoCapitalize={props.autoCapitalize ?? usual.autoCapitalize}
        maxLength={props.maxLength}
        testID={props.testID}
        aria-label={props.accessibilityLabel}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        style={[fieldStyles.input, fieldStyles.area, { minHeight: height }]}
      />
    </FieldFrame>
  );
}
