import { StyleSheet } from 'react-native';
import { Segment, SegmentTrack } from '../controls/Segment';
import { useNarrowSettings } from './narrowSettings';
import { useSettingsLocked } from './settingsLock';

const WRAPS_FROM = 5;

/** One choice among a few, all in view. */
export function Segmented<Id extends string | number>(props: {
  options: readonly { id: Id; label: string }[];
  value: Id;
  onChange: (id: Id) => void;
  /** Spans its container; the options share the width. */
  full?: boolean;
  disabled?: boolean;
}) {
  const narrow = useNarrowSettings();
  const isLocked = useSettingsLocked();
  const disabled = props.disabled || isLocked;
  const wraps = narrow && props.options.length >= WRAPS_FROM;
  return (
    <SegmentTrack style={[!props.full && styles.start, wraps && styles.lines, disabled && styles.disabled]}>
      {props.options.map(({ id, label }) => (
        <Segment
          key={String(id)}
          label={label}
          selected={id === props.value}
          disabled={disabled}
          // A tap on what is lit already is no choice, and must not begin anew what belongs to it.
          onPress={() => id !== props.value && props.onChange(id)}
          height={wraps ? 44 : undefined}
          lines={narrow ? 3 : props.full ? 2 : 1}
          style={[narrow && styles.narrow, wraps ? styles.third : props.full && styles.share]}
        />
      ))}
    </SegmentTrack>
  );
}

const styles = StyleSheet.create({
  start: { alignSelf: 'flex-start' },
  lines: { flexWrap: 'wrap', gap: 2 },
  disabled: { opacity: 0.55 },
  narrow: { flexShrink: 1, minWidth: 44, paddingHorizontal: 8 },
  share: { flex: 1, paddingHorizontal: 8 },
  third: { flexGrow: 1, flexBasis: '30%' },
});
