import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Note } from '../../kit/settings/Note';
import { useToast } from '../../kit/toast/useToast';
import { useSession } from '../../session/SessionContext';
import { openCloseShift } from '../../shift/close/isClosingShift';
import { useShift } from '../../shift/ShiftContext';
import { EntryFacts } from './EntryFacts';
import { type EntryRefusal, enterKitchen } from './enterKitchen';
import { refusalKey } from './refusalKey';

/** Asks before the till that shows it becomes the kitchen's display. */
export function KitchenEntrySheet({ outlet, onClose }: { outlet: Outlet; onClose: () => void }) {
  const t = useT();
  const toast = useToast();
  const { signOutForKitchen } = useSession();
  const { shift } = useShift();
  const isOwnShift = shift !== null && !shift.joined;
  const { busy, attempt } = useAttempt();
  const [refusal, setRefusal] = useState<EntryRefusal | null>(isOwnShift ? 'shift_open' : null);

  const enter = () =>
    attempt(async () => {
      setRefusal(null);
      const why = await enterKitchen(outlet, signOutForKitchen);
      if (!why) return;
      // The till stands at its gate again, without this sheet.
      if (why === 'signout_failed') toast.show(t('kitchenEntry.refusal.signout_failed'), { tone: 'danger' });
      setRefusal(why);
    });

  const closesShift = refusal === 'shift_open';
  return (
    <ButtonSheet
      title={t('kitchenEntry.title')}
      subtitle={outlet.name}
      icon={I.ChefHat}
      width={480}
      busy={busy}
      onClose={onClose}
      beside={
        <GhostButton onPress={onClose} disabled={busy}>
          {t('common.cancel')}
        </GhostButton>
      }
      label={t(closesShift ? 'kitchenEntry.closeShift' : 'kitchenEntry.confirm')}
      onPress={() => {
        if (!closesShift) return void enter();
        onClose();
        openCloseShift();
      }}
    >
      {!closesShift && <EntryFacts outletName={outlet.name} isJoined={shift?.joined} />}
      {refusal && <Note tone={closesShift ? 'gold' : 'danger'}>{t(refusalKey(refusal))}</Note>}
    </ButtonSheet>
  );
}
