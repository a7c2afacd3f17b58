/*
 * Shows how loading, failed, stale and empty data look in the kit. A fixed list of load states
 * goes through the same frame twice, as blocks and as inline lines, so the two variants can be
 * compared state by state. A separate page collects the skeletons and state blocks, with a button
 * that brings up the sheet skeleton.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { GhostButton } from '../kit/controls/GhostButton';
import { LoadFrame } from '../kit/load/LoadFrame';
import type { LoadState } from '../kit/load/loadState';
import { SheetSkeleton } from '../kit/load/SheetSkeleton';
import { Skeleton, SkeletonChips, SkeletonList, SkeletonRow } from '../kit/load/Skeleton';
import { StateBlock, StateBlockRetry } from '../kit/load/StateBlock';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { GalleryPage } from './pages';

const nothing = () => {};
/**
 * Base for the data states, each of which turns on one flag. `as const` keeps `kind` the literal
 * 'data', which the LoadState list needs.
 */
const fresh = { kind: 'data', updating: false, offline: false, refreshFailed: false, empty: false } as const;
const STATES: LoadState[] = [
  { ...fresh, offline: true },
  { ...fresh, refreshFailed: true },
  { ...fresh, updating: true },
  { kind: 'offlineNone' },
  { kind: 'error', busy: false },
  { kind: 'error', busy: true },
  { kind: 'forbidden' },
];
/**
 * Built in UTC, so it is the same instant on every device; months count from zero.
 */
const savedAt = Date.UTC(2026, 0, 5, 2, 30);
const data = '12 transaksi, Rp 1.245.000';

/**
 * `kind` repeats across the list, for example in the idle and busy errors, so the whole state is
 * serialised to get a unique key.
 */
const Frames = ({ variant }: { variant: 'inline' | 'block' }) => (
  <View style={{ maxWidth: 560, gap: 16 }}>
    {STATES.map((state) => (
      <LoadFrame
        key={JSON.stringify(state)}
        testID="sales"
        variant={variant}
        state={state}
        savedAt={savedAt}
        onRetry={nothing}
      >
        <Text>{data}</Text>
      </LoadFrame>
    ))}
  </View>
);

function Loading() {
  const theme = useThemeOnly();
  const [open, setOpen] = useState(false);
  const label = 'Sheet on its way';
  return (
    <View style={{ maxWidth: 560, gap: 24 }}>
      <LoadFrame
        testID="menu"
        state={{ kind: 'loading' }}
        skeleton={
          <>
            <SkeletonChips count={4} />
            <SkeletonList rows={5} rowHeight={52} />
          </>
        }
      />
      <SkeletonRow titleWidth="45%" subtitleWidth="30%" />
      <Skeleton height={120} borderRadius={16} />
      <StateBlock tone="loading" text="" theme={theme} />
      <StateBlock tone="empty" text="Belum ada penjualan" theme={theme} />
      <StateBlockRetry value={nothing}>
        <StateBlock tone="error" text="Penjualan belum bisa dimuat" theme={theme} />
      </StateBlockRetry>
      <GhostButton onPress={() => setOpen(true)}>{label}</GhostButton>
      <SheetSkeleton visible={open} />
    </View>
  );
}

export const pages: GalleryPage[] = [
  { title: 'Load frames', render: () => <Frames variant="block" /> },
  { title: 'Load lines', render: () => <Frames variant="inline" /> },
  { title: 'Loading', render: () => <Loading /> },
];
