/*
 * Loads the deletion preview and lays it out as blocks, or shows placeholders or an error that can
 * be retried. The parent owns the loaded preview and passes it back in, so a remount with one at
 * hand fetches nothing. Only the failure is kept here.
 */
import type { DeletionPreview } from '@meradin/wire/session/accountDeletion';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { fetchDeletionPreview } from '../../api/session/accountDeletion';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Placeholder, PlaceholderBar } from '../../kit/load/Skeleton';
import { LoadError } from '../../kit/settings/LoadError';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { DisclosureBlock } from './DisclosureBlock';

/** What the server will delete, and what it will keep. */
export function DeletionDisclosure(props: {
  preview: DeletionPreview | null;
  /**
   * Must stay the same function between renders: the effect depends on it, and a new one during
   * loading would start another request.
   */
  onLoaded: (preview: DeletionPreview) => void;
}) {
  const { preview, onLoaded } = props;
  const t = useT();
  const theme = useThemeOnly();
  const [failed, setFailed] = useState(false);
  // Derived, so retrying only has to clear failed: this turns true again and the effect runs a new
  // request.
  const isLoading = !preview && !failed;
  useEffect(() => {
    if (!isLoading) return;
    // Belongs to one run of the effect. The cleanup sets it, so an answer arriving after the sheet
    // has closed or moved on is ignored.
    let isGone = false;
    fetchDeletionPreview().then(
      (loaded) => !isGone && onLoaded(loaded),
      () => !isGone && setFailed(true),
    );
    return () => {
      isGone = true;
    };
  }, [isLoading, onLoaded]);
  if (failed && !preview) {
    return <LoadError message={t('account.delete.needsConnection')} onRetry={() => setFailed(false)} />;
  }
  if (!preview) {
    return (
      <Placeholder style={styles.waiting}>
        <PlaceholderBar height={96} borderRadius={14} />
        <PlaceholderBar height={96} borderRadius={14} />
      </Placeholder>
    );
  }
  // The two lists of shifts and tills may be missing from the answer and then count as empty,
  // which leaves out their blocks.
  const { closes, removes, keeps, open_shifts = [], silent_tills = [] } = preview;
  // What closes, open shifts and silent tills appear only when there are some; what is removed and
  // kept is always listed. A shift without a cashier name shows just the outlet, as
  // filter(Boolean) drops the gap before the dot is joined in.
  return (
    <>
      {closes.length > 0 && (
        <DisclosureBlock
          theme={theme}
          tone="rose"
          icon={I.Store}
          title={t('account.delete.closes')}
          items={closes}
          note={t('account.delete.closesNote')}
        />
      )}
      {open_shifts.length > 0 && (
        <DisclosureBlock
          theme={theme}
          tone="rose"
          icon={I.Clock}
          title={t('account.delete.openShifts')}
          items={open_shifts.map(({ outlet_name, cashier_name }) =>
            [outlet_name, cashier_name].filter(Boolean).join(' · '),
          )}
          note={t('account.delete.openShiftsNote')}
        />
      )}
      {silent_tills.length > 0 && (
        <DisclosureBlock
          theme={theme}
          tone="rose"
          icon={I.AlertTri}
          title={t('account.delete.silentTills')}
          items={silent_tills.map(({ outlet_name, count }) =>
            t('account.delete.silentTillsTpl', { outlet: outlet_name, n: count }),
          )}
          note={t('account.delete.silentTillsNote')}
        />
      )}
      <DisclosureBlock
        theme={theme}
        tone="rose"
        icon={I.Trash}
        title={t('account.delete.removes')}
        items={removes.map((what) => t(`account.delete.removes.${what}`))}
      />
      <DisclosureBlock
        theme={theme}
        tone="navy"
        icon={I.Shield}
        title={t('account.delete.keeps')}
        items={keeps.map((what) => t(`account.delete.keeps.${what}`))}
      />
    </>
  );
}

const styles = StyleSheet.create({ waiting: { gap: 12 } });
