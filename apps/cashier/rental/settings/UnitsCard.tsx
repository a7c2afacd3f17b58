import type { RentalConfig, RentalKelas } from '@meradin/domain/rental/config';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { compareCodeNumeric } from '../../tables/areas/tableCodes';
import { BulkUnitSheet } from './BulkUnitSheet';
import { kelasOf } from './configPrices';
import { KelasSheet } from './KelasSheet';
import { UnitEditSheet } from './UnitEditSheet';

type Open = { unitId: string } | { kelas: RentalKelas | null } | 'add' | null;

/** The units of a category at one outlet, by class. */
export function UnitsCard(props: {
  saved: RentalConfig;
  config: RentalConfig;
  categoryId: string;
  outletId: string;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const [open, setOpen] = useState<Open>(null);
  const { saved, config, categoryId, outletId } = props;
  const classes = kelasOf(config, categoryId);
  const unitsOf = ({ id }: RentalKelas) =>
    config.units
      .filter((unit) => unit.kelas_id === id && unit.outlet_id === outletId)
      .sort((a, b) => compareCodeNumeric(a.code, b.code));
  const count = classes.reduce((sum, kelas) => sum + unitsOf(kelas).length, 0);
  const close = () => setOpen(null);
  const openId = open !== null && open !== 'add' && 'unitId' in open ? open.unitId : null;
  const openUnit = config.units.find(({ table_id }) => table_id === openId);
  return (
    <SettingsCard
      title={t('rental.price.unit.sub', { n: count })}
      right={
        classes.length > 0 && (
          <GhostButton icon={I.Plus} onPress={() => setOpen('add')}>
            {t('rental.cfg.unit.add')}
          </GhostButton>
        )
      }
    >
      <View style={styles.body}>
        {classes.map((kelas) => {
          const units = unitsOf(kelas);
          return (
            <View key={kelas.id}>
              <Press
                label={`${kelas.name}, ${units.length}`}
                onPress={() => setOpen({ kelas })}
                style={styles.head}
              >
                <Text style={styles.kelas}>{kelas.name}</Text>
                <MutedText style={styles.count}>{units.length}</MutedText>
                <I.Chevron size={16} color={theme.textMuted} />
              </Press>
              <View style={styles.units}>
                {units.map((unit) => (
                  <Press
                    key={unit.table_id}
                    label={unit.code}
                    onPress={() => setOpen({ unitId: unit.table_id })}
                    style={[styles.unit, { backgroundColor: theme.chip }]}
                  >
                    <Text numberOfLines={1} style={styles.code}>
                      {unit.code}
                    </Text>
                    {unit.maintenance_at && (
                      <Text style={[styles.broken, { color: theme.tonesRose.fg }]}>
                        {t('rental.price.unit.rusak')}
                      </Text>
                    )}
                  </Press>
                ))}
              </View>
            </View>
          );
        })}
        <GhostButton icon={I.Plus} onPress={() => setOpen({ kelas: null })}>
          {t('rental.cfg.tarif.addKelas')}
        </GhostButton>
      </View>
      {open === 'add' && <BulkUnitSheet {...props} classes={classes} onClose={close} />}
      {openUnit && (
        <UnitEditSheet
          key={openUnit.table_id}
          config={config}
          classes={classes}
          unit={openUnit}
          isNew={!saved.units.some(({ table_id }) => table_id === openUnit.table_id)}
          onClose={close}
        />
      )}
      {open !== 'add' && open && 'kelas' in open && (
        <KelasSheet config={config} categoryId={categoryId} kelas={open.kelas} onClose={close} />
      )}
    </SettingsCard>
  );
}

const styles = StyleSheet.create({
  body: { gap: 12, paddingTop: 8, paddingBottom: 20 },
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 6 },
  kelas: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  count: { fontSize: 14, lineHeight: 18 },
  units: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  unit: {
    flexGrow: 1,
    flexBasis: 96,
    maxWidth: 160,
    minHeight: 46,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 8,
    borderRadius: 14,
  },
  code: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  broken: { fontSize: 12, lineHeight: 15, fontWeight: '600' },
});
