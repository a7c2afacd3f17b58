/*
 * Corrects the amount of a cash movement that is already recorded, with a manager's approval. The
 * pad starts with the old amount, and both of its buttons end in the same save: one with the typed
 * amount, the other with 0 for cash that never moved. Success leads to a toast, the caller's
 * onSaved and then closing.
 */
import { useState } from 'react';
import { correctTillMovement, type MovementRow } from '../../api/shift/tillMovements';
import { createOnce } from '../../api/write/once';
import { useT } from '../../i18n/I18nProvider';
import { fmtChange, fmtIDR } from '../../kit/format/money';
import { useAttempt } from '../../kit/load/useAttempt';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { useToast } from '../../kit/toast/useToast';
import { withManager } from '../withManager';
import { MOVEMENT_KINDS } from './movementKinds';

/** Cash that was mistyped: what had really moved, or that none had. */
export function CorrectCashSheet(props: {
  row: MovementRow;
  /** Its drawer has been counted with the wrong amount. */
  isCounted: boolean;
  onSaved: (() => void) | undefined;
  onClose: () => void;
}) {
  const t = useT();
  const toast = useToast();
  const { row, onClose } = props;
  // Kept in state so that one instance lasts as long as the sheet; created anew on each render, it
  // could not remember an earlier try.
  const [once] = useState(createOnce);
  const { busy, attempt } = useAttempt({ failedKey: 'till.saveFailed', inToast: true });
  const title = t(MOVEMENT_KINDS[row.type].titleKey);
  const save = (amount: number) =>
    attempt(async () => {
      // The id comes from once and the approval from withManager. The manager reads the title, the
      // change from old to new amount and the reason; filter drops an empty reason, so no
      // separator is left dangling.
      const send = (id: string) =>
        withManager(
          (approval) => correctTillMovement(row, amount, id, approval),
          [title, fmtChange(row.amount, amount), row.reason].filter(Boolean).join(' · '),
        );
      // If this fails, nothing below runs: the sheet stays open, and attempt reports the failure
      // in a toast.
      await once(row.id, send, String(amount));
      const text =
        amount > 0 ? t('till.wrong.savedTpl', { amount: fmtIDR(amount) }) : t('till.wrong.neverSaved');
      toast.show(text, { tone: 'success' });
      props.onSaved?.();
      onClose();
    });
  return (
    <PadEntrySheet
      open
      onClose={onClose}
      title={title}
      subtitle={row.reason}
      initial={String(row.amount)}
      replaceOnType
      liveLine={() => t(props.isCounted ? 'till.wrong.counted' : 'till.wrong.about')}
      primaryLabel={t('till.wrong.save')}
      busy={busy}
      secondary={{ label: t('till.wrong.never'), danger: true, onPress: () => void save(0) }}
      onSubmit={(text) => void save(Number(text))}
    />
  );
}
