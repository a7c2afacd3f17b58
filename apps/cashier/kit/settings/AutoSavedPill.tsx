import { useThemeOnly } from '../theme/useTheme';
import { PillFrame } from './PillFrame';
import { StatusLabel } from './StatusLabel';

/** Says that a page keeps each change at once, so nobody looks for a save button. */
export function AutoSavedPill({ label, testID }: { label: string; testID?: string }) {
  const { bg, fg } = useThemeOnly().tonesGreen;
  return (
    <PillFrame fill={bg} height={32} testID={testID}>
      <StatusLabel label={label} dot={fg} color={fg} />
    </PillFrame>
  );
}
