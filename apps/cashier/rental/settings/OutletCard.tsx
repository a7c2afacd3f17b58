import type { RentalConfig, RentalOutlet } from '@meradin/domain/rental/config';
import { rentalHoursToPrice } from '@meradin/domain/rental/setup/configGaps';
import { rentalFitWindows } from '@meradin/domain/rental/setup/fitWindows';
import { rentalSetupInitial } from '@meradin/domain/rental/setup/setupDraft';
import { useState } from 'react';
import { apiErrorCode } from '../../api/http/errors';
import { translateApiError } from '../../api/http/translateApiError';
import { patchRentalFeature } from '../../api/rental/rentalConfig';
import { announceRentalConfigChange } from '../../api/rental/rentalConfigChange';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Note } from '../../kit/settings/Note';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { HoursSheet } from '../setup/HoursSheet';
import { hm } from '../tariff/tariffText';
import { putKelas, putOps } from './draftStore';

/** When the outlet rents, and the way out of renting altogether. */
export function OutletCard({ config, outlet }: { config: RentalConfig; outlet: RentalOutlet }) {
  const t = useT();
  const locale = langToLocale(useCurrentLang());
  const [open, setOpen] = useState<'hours' | 'off' | null>(null);
  const { hours = [], hours_set_at } = outlet;
  const [first] = hours;
  const isSame = hours.every(
    (day) => !day.closed && day.open_min === first?.open_min && day.close_min === first.close_min,
  );
  const text = first
    ? isSame
      ? `${hm(first.open_min, locale)}–${hm(first.close_min, locale, true)}`
      : t('rental.outlet.hours.perDay')
    : t(hours_set_at ? 'rental.outlet.hours.allDay' : 'rental.outlet.hours.unset');
  return (
    <SettingsCard>
      <SettingsRow label={t('rental.outlet.hours.title')} desc={text} controlEnd>
        <GhostButton
          accessibilityLabel={`${t('rental.setup.what.change')} ${t('rental.outlet.hours.title')}`}
          onPress={() => setOpen('hours')}
        >
          {t('rental.setup.what.change')}
        </GhostButton>
      </SettingsRow>
      <SettingsRow label={t('rental.off.title')} desc={t('rental.off.sub')} last controlEnd>
        <GhostButton tone="danger" onPress={() => setOpen('off')}>
          {t('rental.off.do')}
        </GhostButton>
      </SettingsRow>
      {open === 'hours' && (
        <HoursSheet
          hours={{
            mode: first ? 'same' : '24h',
            days: first ? hours : rentalSetupInitial().hours.days,
          }}
          onClose={() => setOpen(null)}
          onApply={({ mode, days }) => {
            openAt(config, outlet, mode === '24h' ? [] : days);
            setOpen(null);
          }}
        />
      )}
      {open === 'off' && <TurnOffSheet onClose={() => setOpen(null)} />}
    </SettingsCard>
  );
}

/** New hours, with the prices stretched or cut so that each of them has one. */
function openAt(config: RentalConfig, outlet: RentalOutlet, hours: NonNullable<RentalOutlet['hours']>): void {
  putOps({ op: 'outlet_hours.put', data: { outlet_id: outlet.id, hours } });
  const toPrice = rentalHoursToPrice({ ...outlet, hours, hours_set_at: new Date().toISOString() });
  const here = new Set(
    config.units.filter((unit) => unit.outlet_id === outlet.id).map(({ kelas_id }) => kelas_id),
  );
  // Classes that follow another take over its hours by themselves.
  const leaders = config.kelas.filter(
    (kelas) =>
      !kelas.follows_kelas_id &&
      config.kelas.some((each) => here.has(each.id) && (each.follows_kelas_id ?? each.id) === kelas.id),
  );
  for (const kelas of leaders) {
    putKelas({ ...kelas, windows: rentalFitWindows(kelas.windows, toPrice, outlet.day_cutoff_min) });
  }
}

function TurnOffSheet({ onClose }: { onClose: () => void }) {
  const t = useT();
  const [failure, setFailure] = useState<string | null>(null);
  const turnOff = async () => {
    try {
      await patchRentalFeature(false);
      announceRentalConfigChange();
      onClose();
    } catch (error) {
      const isPlaying = apiErrorCode(error) === 'rental_unit_still_playing';
      setFailure(isPlaying ? t('rental.off.playing') : translateApiError(error, t));
    }
  };
  return (
    <ModalSheet
      open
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
