import type { RentalConfig, RentalOutlet } from '@meradin/domain/rental/config';
import { comparableName } from '@meradin/domain/rental/setup/comparableName';
import { rentalHoursToPrice } from '@meradin/domain/rental/setup/configGaps';
import { rentalFitWindows } from '@meradin/domain/rental/setup/fitWindows';
import { parseTaxPct } from '@meradin/domain/rental/setup/taxPercent';
import { rentalTemplate } from '@meradin/domain/rental/setup/templates';
import { rentalUnitNames } from '@meradin/domain/rental/setup/unitNames';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { GhostButton } from '../../kit/controls/GhostButton';
import { TextField } from '../../kit/form/TextField';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { Note } from '../../kit/settings/Note';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useTables } from '../../tables/useTables';
import { ApplyButton } from '../ApplyButton';
import { ArtBadge } from '../art/ArtBadge';
import { ArtPicker } from '../art/ArtPicker';
import { defaultArtForKind, type RentalArtKey, resolveArt } from '../art/artKeys';
import { SETUP_KINDS } from '../setup/wizardModel';
import { kelasOf } from './configPrices';
import { putOps, putTable } from './draftStore';
import { openRentalPage } from './settingsPage';
import { takenCodes } from './takenCodes';

interface CategorySheetProps {
  config: RentalConfig;
  outlet: RentalOutlet;
  onClose: () => void;
}

/** A further kind of rental, with the rules and prices that are usual for it. */
export function NewCategorySheet({ config, outlet, onClose }: CategorySheetProps) {
  const t = useT();
  const theme = useThemeOnly();
  const [kind, setKind] = useState<string>(
    () => SETUP_KINDS.find((each) => !config.categories.some((known) => known.kind === each)) ?? 'other',
  );
  const [typed, setTyped] = useState<string | null>(null);
  const [picture, setPicture] = useState<RentalArtKey>('other');
  const [count, setCount] = useState(1);
  const [percent, setPercent] = useState('');
  const tables = useTables(outlet.id).data ?? [];
  const collects = outlet.settings['pajak_hiburan_collect'] === true;
  const name = (typed ?? t(`rental.setup.kind.${kind}`)).trim();
  const isTaken = config.categories.some((each) => comparableName(each.name) === comparableName(name));
  const bp = collects ? parseTaxPct(percent) : 0;

  const add = () => {
    const template = rentalTemplate(kind);
    const category_id = newClientEventId();
    const kelas_id = newClientEventId();
    const [regular] = template.kelas;
    const windows = rentalFitWindows(regular.windows, rentalHoursToPrice(outlet), outlet.day_cutoff_min);
    const taken = takenCodes(tables, config, outlet.id);
    const units = rentalUnitNames(template.unitPrefix, count, taken).map((code) => ({
      id: newClientEventId(),
      outlet_id: outlet.id,
      code,
    }));
    for (const unit of units) putTable(unit);
    putOps(
      {
        op: 'category.put',
        data: {
          ...template.category,
          id: category_id,
          kind,
          name,
          image_key: kind === 'other' ? picture : null,
        },
      },
      {
        op: 'kelas.put',
        data: {
          id: kelas_id,
          category_id,
          name: regular.name,
          windows,
          follows_kelas_id: null,
          follows_offset: null,
          member_offset: null,
        },
      },
      {
        op: 'outlet_tax.put',
        data: { outlet_id: outlet.id, category_id, pajak_hiburan_bp: bp ?? 0, bapenda_confirmed: collects },
      },
      ...units.map(({ id }) => ({ op: 'unit.put' as const, data: { table_id: id, kelas_id } })),
    );
    openRentalPage('unitHarga', category_id);
    onClose();
  };
  return (
    <ModalSheet
      width={560}
      title={t('rental.cfg.cat.add')}
      subtitle={t('rental.cfg.cat.addSub')}
      subtitleLines={2}
      onClose={onClose}
      footer={<ApplyButton disabled={name === '' || isTaken || bp === null} onPress={add} />}
    >
      <View style={styles.body}>
        <View role="radiogroup" style={styles.kinds}>
          {SETUP_KINDS.map((each) => {
            const isChosen = each === kind;
            return (
              <Press
                key={each}
                role="radio"
                checked={isChosen}
                label={t(`rental.setup.kind.${each}`)}
                onPress={() => setKind(each)}
                style={[
                  styles.kind,
                  { borderColor: isChosen ? theme.text : theme.chipBorder },
                  isChosen && { backgroundColor: theme.chip },
                ]}
              >
                <ArtBadge artKey={defaultArtForKind(each)} size={36} />
                <Text numberOfLines={1} style={styles.label}>
                  {t(`rental.setup.kind.${each}`)}
                </Text>
              </Press>
            );
          })}
        </View>
        {kind === 'other' && <ArtPicker value={picture} onChange={setPicture} />}
        <TextField
          value={typed ?? t(`rental.setup.kind.${kind}`)}
          maxLength={40}
          accessibilityLabel={t('rental.cfg.cat.name')}
          onChangeText={setTyped}
        />
        {isTaken && <Note tone="danger">{t('rental.cfg.cat.nameTaken')}</Note>}
      </View>
      <SettingsRow label={t('rental.setup.what.count')} last={!collects} controlEnd>
        <CountStepper count={count} min={1} max={99} onChange={setCount} />
      </SettingsRow>
      {collects && (
        <SettingsRow
          label={t('rental.home.outlet.pajak')}
          desc={t('rental.pajakSheet.confirm')}
          last
          controlEnd
        >
          <View style={styles.percent}>
            <TextField
              mono
              suffix="%"
              value={percent}
              maxLength={5}
              keyboardType="decimal-pad"
              accessibilityLabel={t('rental.pajakSheet.rate', { name })}
              onChangeText={setPercent}
            />
          </View>
        </SettingsRow>
      )}
    </ModalSheet>
  );
}

/** What a kind of rental is called, and its end once nothing of it is left. */
export function CategorySheet(props: CategorySheetProps & { categoryId: string }) {
  const t = useT();
  const { config, categoryId, onClose } = props;
  const category = config.categories.find(({ id }) => id === categoryId)!;
  const [typed, setTyped] = useState(category.name);
  const [picture, setPicture] = useState(() =>
    resolveArt({ categoryKey: category.image_key, kind: category.kind }),
  );
  const name = typed.trim();
  const isTaken = config.categories.some(
    (each) => each.id !== categoryId && comparableName(each.name) === comparableName(name),
  );
  const classes = kelasOf(config, categoryId);
  const isOurs = ({ kelas_id }: { kelas_id?: string }) => classes.some(({ id }) => id === kelas_id);
  const units = config.units.filter(isOurs);
  const prepaid = config.kuota_products.filter((each) => isOurs(each) && !each.archived);
  const canEnd = units.length === 0 && prepaid.length === 0 && config.categories.length > 1;

  const end = () => {
    putOps(
      ...config.packages.filter(isOurs).map(({ id }) => ({ op: 'package.archive' as const, data: { id } })),
      ...classes.map(({ id }) => ({ op: 'kelas.archive' as const, data: { id } })),
      { op: 'category.archive', data: { id: categoryId } },
    );
    onClose();
  };
  return (
    <ModalSheet
      title={category.name}
      onClose={onClose}
      footer={
        <>
          {canEnd && (
            <GhostButton tone="danger" onPress={end}>
              {t('rental.cfg.cat.end')}
            </GhostButton>
          )}
          <ApplyButton
            disabled={name === '' || isTaken}
            onPress={() => {
              const image_key = picture === defaultArtForKind(category.kind) ? null : picture;
              putOps({ op: 'category.put', data: { ...category, name, image_key } });
              onClose();
            }}
          />
        </>
      }
    >
      <View style={styles.body}>
        <TextField
          value={typed}
          maxLength={40}
          accessibilityLabel={t('rental.cfg.cat.name')}
          onChangeText={setTyped}
        />
        <ArtPicker value={picture} onChange={setPicture} />
        {isTaken && <Note tone="danger">{t('rental.cfg.cat.nameTaken')}</Note>}
        {!canEnd && config.categories.length > 1 && (
          <Note>
            {t('rental.cfg.cat.inUse', {
              names: [...units.map(({ code }) => code), ...prepaid.map((each) => each.name)].join(', '),
            })}
          </Note>
        )}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 12 },
  kinds: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  kind: {
    flexGrow: 1,
    flexBasis: 90,
    alignItems: 'center',
    gap: 6,
    paddingVertical: 10,
    paddingHorizontal: 6,
    borderRadius: 14,
    borderWidth: 1.5,
  },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  percent: { width: 110 },
});
