import type { RentalConfig, RentalKelas, RentalOutlet } from '@meradin/domain/rental/config';
import { rentalHoursToPrice } from '@meradin/domain/rental/setup/configGaps';
import { type RentalGapGroup, rentalGapGroups } from '@meradin/domain/rental/setup/gapGroups';
import { type RentalBrush, rentalPaintWindows } from '@meradin/domain/rental/setup/paintWindows';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { fmtDays, hm } from '../tariff/tariffText';
import { kelasOf } from './configPrices';
import { putKelas } from './draftStore';

/** Open hours of a kind of rental that have no price, each with what would fill it. */
export function GapCard(props: { config: RentalConfig; categoryId: string; outlet: RentalOutlet }) {
  const t = useT();
  const locale = useLocale();
  const { config, categoryId, outlet } = props;
  const mode = config.categories.find(({ id }) => id === categoryId)?.midnight_mode;
  const rented = new Set(
    config.units.filter((unit) => unit.outlet_id === outlet.id).map(({ kelas_id }) => kelas_id),
  );
  const all = kelasOf(config, categoryId);
  // Those that follow another take over its hours.
  const classes = all.filter(
    ({ id, follows_kelas_id }) =>
      !follows_kelas_id &&
      all.some((each) => rented.has(each.id) && (each.follows_kelas_id ?? each.id) === id),
  );
  const gaps = classes.flatMap((kelas) =>
    rentalGapGroups(kelas.windows, rentalHoursToPrice(outlet), outlet.day_cutoff_min, mode).map((gap) => ({
      kelas,
      gap,
    })),
  );
  if (gaps.length === 0) return null;
  const fill = (kelas: RentalKelas, { rows, fromMin, toMin }: RentalGapGroup, brush: RentalBrush) =>
    putKelas({
      ...kelas,
      windows: rentalPaintWindows(kelas.windows, rows, fromMin, toMin % 1440, brush).windows,
    });
  return (
    <SettingsCard title={t('rental.gap.title')} desc={t('rental.gap.sub')}>
      {gaps.map(({ kelas, gap }, index) => {
        const days = fmtDays(
          gap.rows.reduce((mask, row) => mask | (1 << row), 0),
          t,
        );
        return (
          <SettingsRow
            key={`${kelas.id} ${days} ${gap.fromMin}`}
            label={`${days} ${hm(gap.fromMin, locale)}–${hm(gap.toMin, locale, true)}`}
            desc={classes.length > 1 ? kelas.name : undefined}
            last={index === gaps.length - 1}
            controlEnd
          >
            <View style={styles.buttons}>
              <GhostButton onPress={() => fill(kelas, gap, { closed: true })}>
                {t('rental.tarif.closed')}
              </GhostButton>
              {gap.tariff !== null && (
                <GhostButton onPress={() => fill(kelas, gap, { name: gap.tariff! })}>
                  {t('rental.gap.fillWith', { tarif: gap.tariff })}
                </GhostButton>
              )}
            </View>
          </SettingsRow>
        );
      })}
    </SettingsCard>
  );
}

const styles = StyleSheet.create({ buttons: { flexDirection: 'row', gap: 8 } });
