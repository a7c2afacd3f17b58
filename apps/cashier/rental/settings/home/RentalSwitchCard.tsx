/*
 * Offers to turn rental off and asks in a sheet before doing so. The card keeps whether the sheet
 * is open; the sheet sends the change, and closes itself through `onClose` on success. After a
 * refusal it stays open with the reason, so the user can try again or cancel.
 */
import { useState } from 'react';
import { apiErrorCode } from '../../../api/http/errors';
import { translateApiError } from '../../../api/http/translateApiError';
import { patchRentalFeature } from '../../../api/rental/rentalConfig';
import { announceRentalConfigChange } from '../../../api/rental/rentalConfigChange';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { Note } from '../../../kit/settings/Note';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';

/** The way out of renting altogether. */
export function RentalSwitchCard() {
  const t = useT();
  const [isOpen, setOpen] = useState(false);
  return (
    <SettingsCard>
      <SettingsRow label={t('rental.off.title')} desc={t('rental.off.sub')} last controlEnd>
        <GhostButton tone="danger" onPress={() => setOpen(true)}>
          {t('rental.off.do')}
        </GhostButton>
      </SettingsRow>
      {isOpen && <TurnOffSheet onClose={() => setOpen(false)} />}
    </SettingsCard>
  );
}

function TurnOffSheet({ onClose }: { onClose: () => void }) {
  const t = useT();
  // Lives in the sheet, which is unmounted on closing, so a reopened sheet starts without the old
  // message.
  const [failure, setFailure] = useState<string | null>(null);
  const turnOff = async () => {
    try {
      // The order counts: a rejected request jumps to the catch, so the change is neither
      // announced nor the sheet closed.
      await patchRentalFeature(false);
      announceRentalConfigChange();
      onClose();
    } catch (error) {
      // A unit still in play gets its own text; other errors go through the general translation.
      const isPlaying = apiErrorCode(error) === 'rental_unit_still_playing';
      setFailure(isPlaying ? t('rental.off.playing') : translateApiError(error, t));
    }
  };
  return (
    <ModalSheet
      title={t('rental.off.ask')}
      subtitle={t('rental.off.askSub')}
      subtitleLines={3}
      onClose={onClose}
      footer={
        <>
          <GhostButton onPress={onClose}>{t('common.cancel')}</GhostButton>
          <GhostButton tone="danger" onPress={() => void turnOff()}>
            {t('rental.off.do')}
          </GhostButton>
        </>
      }
    >
      {failure && <Note tone="danger">{failure}</Note>}
    </ModalSheet>
  );
}
