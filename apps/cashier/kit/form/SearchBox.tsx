import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { afterPress } from '../../platform/afterPress';
import { enclosed } from '../enclosed';
import { I } from '../icons/I';
import { submittedScanText } from '../scan/submittedScanText';
import { TextInput, type TextInputHandle } from '../text/TextInput';
import { useThemeOnly } from '../theme/useTheme';
import { ClearSearch } from './ClearSearch';

/** Follows what is connected. */
const keyboard = globalThis.matchMedia?.('(hover: hover) and (pointer: fine)');

/** As wide as the longest label. */
const LABEL_FROM = 124;

/** Narrows what is shown below it while somebody types. */
export function SearchBox(props: {
  value: string;
  onChange: (query: string) => void;
  /** Enter, as a scanner sends it behind a code, with all that was typed. */
  onSubmit?: (typed: string) => void;
  inputRef?: (input: TextInputHandle | null) => void;
  label: string;
  /** Just its icon, until someone searches. */
  iconOnly?: boolean;
  /** Takes no more room than it needs, instead of all that is left. */
  compact?: boolean;
  /** Codes are scanned into it: there is room for one. */
  forCodes?: boolean;
  /** Stands on white paper. */
  onPaper?: boolean;
}) {
  const theme = useThemeOnly();
  const { value: query, onChange, label } = props;
  const [typing, setTyping] = useState(false);
  const isLeft = useRef(true);
  const submitted = useRef('');
  const open = typing || query !== '';
  // Few filters beside it leave room for its label.
  const [isWide, setWide] = useState(false);
  const iconOnly = props.iconOnly && !open && !isWide;
  const ground = props.onPaper ? theme.chip : theme.surface;
  return (
    <View
      onLayout={({ nativeEvent }) => setWide(!props.compact && nativeEvent.layout.width >= LABEL_FROM)}
      style={[
        styles.field,
        !iconOnly && !props.iconOnly && styles.withLabel,
        (open || (props.forCodes && !props.iconOnly)) && styles.open,
        // Beside other buttons, the smallest phones have less room for it.
        props.compact && { flexGrow: 0, flexBasis: iconOnly ? 44 : 220, minWidth: iconOnly ? 44 : 160 },
      ]}
    >
      <TextInput
        value={query}
        onChangeText={(text) => {
          submitted.current = '';
          onChange(text);
        }}
        ref={props.inputRef}
        onSubmitEditing={(event) => {
          const typed = submittedScanText(event, query);
          // Some scanners send Enter twice, before the field shows what became of the first.
          if (typed === submitted.current && typed !== query.trim()) return;
          submitted.current = typed;
          props.onSubmit?.(typed);
        }}
        submitBehavior={keyboard?.matches ? 'submit' : undefined}
        onFocus={() => {
          isLeft.current = false;
          setTyping(true);
        }}
        onBlur={() => {
          isLeft.current = true;
          // It gets narrower, and what stands beside it moves.
          afterPress(() => isLeft.current && setTyping(false));
        }}
        placeholder={iconOnly ? '' : label}
        aria-label={label}
        inputMode="search"
        autoCapitalize="none"
        autoCorrect={false}
        style={[
          styles.input,
          iconOnly && styles.bare,
          { backgroundColor: ground, borderColor: typing ? theme.brand : ground },
        ]}
      />
      <View pointerEvents="none" style={[styles.icon, iconOnly && styles.middle]}>
        {props.forCodes ? <I.Scan color={theme.textMuted} /> : <I.Search color={theme.textMuted} />}
      </View>
      {query !== '' && <ClearSearch onPress={() => onChange('')} />}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { flex: 1, minWidth: 44, height: 44 },
  withLabel: { minWidth: 136 },
  open: { minWidth: 220 },
  input: {
    ...enclosed,
    paddingVertical: 0,
    paddingLeft: 39,
    paddingRight: 11,
    borderWidth: 2,
    borderRadius: 14,
    fontSize: 14,
    fontWeight: '500',
  },
  bare: { paddingLeft: 0, paddingRight: 0 },
  icon: { position: 'absolute', top: 12, left: 13 },
  middle: { left: 0, right: 0, alignItems: 'center' },
});
