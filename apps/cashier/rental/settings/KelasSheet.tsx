import type { RentalConfig, RentalKelas } from '@meradin/domain/rental/config';
import { comparableName } from '@meradin/domain/rental/setup/comparableName';
import { rentalKelasArchiveBlockers } from '@meradin/domain/rental/setup/kelasBlockers';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { amountDigits } from '../../kit/form/digitsAfter';
import { TextField } from '../../kit/form/TextField';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { padMoney } from '../../kit/pad/padValue';
import { Note } from '../../kit/settings/Note';
import { SubText } from '../../kit/text/Text';
import { ApplyButton } from '../ApplyButton';
import { kelasOf } from './configPrices';
import { putKelas, putOps } from './draftStore';

const USUAL_OFFSET = 20_000;

/** A class of units: its name, and how its prices differ from the regular ones. */
export function KelasSheet(props: {
  config: RentalConfig;
  categoryId: string;
  /** Null for a new one. */
  kelas: RentalKelas | null;
  onClose: () => void;
}) {
  const t = useT();
  const { config, categoryId, kelas, onClose } = props;
  const classes = kelasOf(config, categoryId);
  const [base] = classes;
  const isBase = kelas !== null && kelas.id === base?.id;
  const follows = kelas ? kelas.follows_kelas_id != null : base !== undefined;
  const [name, setName] = useState(kelas?.name ?? '');
  const [offset, setOffset] = useState(`${kelas?.follows_offset ?? USUAL_OFFSET}`);
  const [member, setMember] = useState(`${kelas?.member_offset ?? base?.member_offset ?? 0}`);
  const [isRefused, setRefused] = useState(false);
  const clean = name.trim();
  const isTaken = classes.some(
    (each) => each.id !== kelas?.id && comparableName(each.name) === comparableName(clean),
  );
  const blockers = kelas ? rentalKelasArchiveBlockers(config, kelas.id) : [];

  const apply = () => {
    const follows_offset = follows ? padMoney(offset) : null;
    const member_offset = padMoney(member) || null;
    const next: RentalKelas = kelas
      ? { ...kelas, name: clean, follows_offset, member_offset }
      : {
          id: newClientEventId(),
          category_id: categoryId,
          name: clean,
          windows: (base?.windows ?? []).map((window) => ({
            ...window,
            price_manual: false,
            member_manual: false,
          })),
          follows_kelas_id: base?.id ?? null,
          follows_offset,
          member_offset,
        };
    if (putKelas(next)) onClose();
    else setRefused(true);
  };
  return (
    <ModalSheet
      title={kelas?.name ?? t('rental.cfg.tarif.addKelas')}
      onClose={onClose}
      footer={
        <>
          {kelas && !isBase && blockers.length === 0 && (
            <GhostButton
              tone="danger"
              onPress={() => {
                putOps({ op: 'kelas.archive', data: { id: kelas.id } });
                onClose();
              }}
            >
              {t('rental.kelas.archive')}
            </GhostButton>
          )}
          <ApplyButton disabled={clean === '' || isTaken} onPress={apply} />
        </>
      }
    >
      <View style={styles.body}>
        <Labelled label={t('rental.kelas.name')}>
          <TextField
            value={name}
            maxLength={40}
            accessibilityLabel={t('rental.kelas.name')}
            onChangeText={setName}
          />
        </Labelled>
        {isTaken && <Note tone="danger">{t('rental.kelas.nameTaken')}</Note>}
        {follows && base && (
          <Labelled label={t('rental.kelas.offset', { leader: base.name })}>
            <Rupiah
              label={t('rental.kelas.offset', { leader: base.name })}
              value={offset}
              onChange={setOffset}
            />
          </Labelled>
        )}
        <Labelled label={t('rental.kelas.member')}>
          <Rupiah label={t('rental.kelas.member')} value={member} onChange={setMember} />
        </Labelled>
        {isRefused && <Note tone="danger">{t('rental.kelas.refused')}</Note>}
        {kelas && !isBase && blockers.length > 0 && (
          <Note>{t('rental.kelas.blocked', { names: blockers.map((each) => each.name).join(', ') })}</Note>
        )}
      </View>
    </ModalSheet>
  );
}

function Labelled({ label, children }: { label: string; children: React.ReactNode }) {
  return (
    <View style={styles.field}>
      <SubText style={styles.label}>{label}</SubText>
      {children}
    </View>
  );
}

const Rupiah = (props: { label: string; value: string; onChange: (digits: string) => void }) => (
  <TextField
    value={props.value}
    prefix="Rp"
    mono
    keyboardType="number-pad"
    accessibilityLabel={props.label}
    onChangeText={(text) => props.onChange(amountDigits(text))}
  />
);

const styles = StyleSheet.create({
  body: { gap: 14 },
  field: { gap: 6 },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
