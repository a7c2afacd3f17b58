/*
 * Shows the shared save status as a coloured pill, or nothing while it is idle. `SaveStatusChip`
 * reads the status and keeps the live region mounted throughout; `Chip` picks tone and icon by
 * status.
 */
import { StyleSheet, View } from 'react-native';
import { I } from '../icons/I';
import { Spinner } from '../motion/Spinner';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import { PillFrame } from './PillFrame';
import { type SaveStatus, useSaveStatus } from './saveStatus';

type Shown = Exclude<SaveStatus, 'idle'>;

/**
 * Names of theme entries and not colours, so the current theme is read at each render. A status
 * added to `Shown` without a tone here fails to compile.
 */
const TONES = {
  saving: 'tonesSteel',
  saved: 'tonesGreen',
  queued: 'tonesGold',
  failed: 'tonesRose',
} as const satisfies Record<Shown, string>;

/**
 * `saving` has no icon, as a spinner stands in its place.
 */
const ICONS = { saved: I.Check, queued: I.Cloud, failed: I.AlertTri };

/** What becomes of changes that save themselves. */
export function SaveStatusChip({ labels }: { labels: Record<Shown, string> }) {
  const status = useSaveStatus();
  // Screen readers tell only what changes inside a region they already know.
  return (
    <View aria-live="polite">{status !== 'idle' && <Chip status={status} label={labels[status]} />}</View>
  );
}

function Chip({ status, label }: { status: Shown; label: string }) {
  const { bg, fg } = useThemeOnly()[TONES[status]];
  const Icon = status === 'saving' ? null : ICONS[status];
  return (
    <PillFrame fill={bg} height={32} testID={`settings-save-status-${status}`}>
      {Icon ? <Icon size={15} color={fg} strokeWidth={2.2} /> : <Spinner size={14} color={fg} />}
      <Text style={[styles.label, { color: fg }]}>{label}</Text>
    </PillFrame>
  );
}

const styles = StyleSheet.create({
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
