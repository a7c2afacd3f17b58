/*
 * Lists the prepaid hours on offer and edits one of them at a time in a sheet. The card only
 * remembers which product is open; the sheet works on a copy in its own state, so typing and
 * choosing change nothing outside it. Applying hands the whole copy to putOps and removing hands
 * over just the id, and both then close the sheet. Closing it in another way drops the edits.
 */
import type { RentalConfig, RentalKelas, RentalKuotaProduct } from '@meradin/domain/rental/config';
import { comparableName } from '@meradin/domain/rental/setup/comparableName';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { newClientEventId } from '../../../api/write/clientEventId';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { amountDigits } from '../../../kit/form/digitsAfter';
import { TextField } from '../../../kit/form/TextField';
import { fmtIDR, fmtNum } from '../../../kit/format/money';
import { timeSpan } from '../../../kit/format/timeSpan';
import { I } from '../../../kit/icons/I';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { padMoney } from '../../../kit/pad/padValue';
import { Note } from '../../../kit/settings/Note';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { Text } from '../../../kit/text/Text';
import { ApplyButton } from '../../ApplyButton';
import { prepaidHoursText } from '../../prepaid/lotTexts';
import { StepRow } from '../../StepRow';
import { putOps } from '../draftStore';
import { DayHours } from './DayHours';

/**
 * Ten hours, where a new product begins; the sheet moves it by one HOUR at a time.
 */
const USUAL_MINUTES = 600;
const HOUR = 60;
const USUAL_DAYS = 90;
/** Null: it never ends. */
const EXPIRIES: readonly (number | null)[] = [30, 90, 180, 365, null];

/** Hours that members buy ahead and play whenever they come. */
export function KuotaCard({ config }: { config: RentalConfig }) {
  const t = useT();
  const locale = useLocale();
  const [open, setOpen] = useState<RentalKuotaProduct | null>(null);
  // Archived products stay in the config, so they have to be left out here.
  const sold = config.kuota_products.filter(({ archived }) => !archived);
  // Undefined while there are no classes. The add button is then not shown, and that is what makes
  // first! in add hold.
  const [first] = config.kelas;
  // Opens a draft that isn't in the config yet. Its id is made now, so applying it needs no
  // further step to get one. The empty name and the price of 0 keep the apply button disabled
  // until both are filled in.
  const add = () =>
    setOpen({
      id: newClientEventId(),
      name: '',
      kelas_id: first!.id,
      minutes: USUAL_MINUTES,
      price: 0,
      expiry_days: USUAL_DAYS,
    });
  return (
    <SettingsCard
      title={t('rental.kuota.title')}
      desc={t('rental.kuota.sub')}
      right={
        first && (
          <GhostButton icon={I.Plus} onPress={add}>
            {t('rental.kuota.add')}
          </GhostButton>
        )
      }
    >
      {sold.map((product, index) => (
        <SettingsRow
          key={product.id}
          label={product.name}
          desc={[
            timeSpan(product.minutes, t),
            expiryText(product.expiry_days ?? null, t),
            prepaidHoursText(product, t, locale),
          ]
            .filter(Boolean)
            .join(' · ')}
          last={index === sold.length - 1}
          onPress={() => setOpen(product)}
          controlEnd
        >
          <Text style={styles.price}>{fmtIDR(product.price)}</Text>
        </SettingsRow>
      ))}
      {open && <KuotaSheet key={open.id} config={config} product={open} onClose={() => setOpen(null)} />}
    </SettingsCard>
  );
}

/**
 * Serves both the rows and the chips, so null reads as "forever" in either place. The callers turn
 * an undefined expiry into null first, as only null is checked here.
 */
const expiryText = (days: number | null, t: ReturnType<typeof useT>) =>
  days === null ? t('rental.kuota.forever') : t('rental.kuota.days', { n: days });

/**
 * Works on a copy of one product until it is applied or archived. The card gives it the product's
 * id as key, so another product mounts a new sheet with a new copy.
 */
function KuotaSheet(props: { config: RentalConfig; product: RentalKuotaProduct; onClose: () => void }) {
  const t = useT();
  const { config, onClose } = props;
  // The prop only sets the first value. The title goes on reading props.product.name, so it keeps
  // the old name while a new one is typed.
  const [product, setProduct] = useState(props.product);
  // Looked up by id among all products, archived ones included. A new one gets neither the remove
  // button nor the closing note.
  const isNew = !config.kuota_products.some(({ id }) => id === product.id);
  // Builds on the product of the current render, so a second call from the same event would undo
  // the first. Fields that change together must go in one call, as the window's days, start and
  // end do below.
  const change = (fields: Partial<RentalKuotaProduct>) => setProduct({ ...product, ...fields });
  // Only the check and the saved value are trimmed. The field shows the raw text, or a space
  // between two words could not be typed.
  const name = product.name.trim();
  // Compared with the products of every class, as the class isn't part of the check. The product
  // itself is skipped, or an unchanged name would count as taken, and the name of an archived
  // product is free again.
  const isTaken = config.kuota_products.some(
    (each) => each.id !== product.id && !each.archived && comparableName(each.name) === comparableName(name),
  );
  // The category's name goes first, since the chips offer the classes of all categories in one
  // row. If the category isn't found, trim leaves the class name alone.
  const nameOf = ({ category_id, name: kelas }: RentalKelas) =>
    `${config.categories.find(({ id }) => id === category_id)?.name ?? ''} ${kelas}`.trim();
  // The step down never goes below an hour: 90 minutes gives max(60, 30) = 60, and at 60 there is
  // no step down. Upwards this sheet sets no limit.
  const { minutes } = product;
  // Shows the crossing switch only while there is a window. Setting the days to null also sets
  // crossing to '', so that a choice made in the switch isn't saved after the switch is gone.
  const isLimited = (product.window_days ?? null) !== null;
  return (
    <ModalSheet
      width={560}
      title={isNew ? t('rental.kuota.new') : props.product.name}
      onClose={onClose}
      footer={
        <>
          {!isNew && (
            <GhostButton
              tone="danger"
              onPress={() => {
                // Sends the id alone, so edits made in the sheet before removing are not saved.
                putOps({ op: 'kuota_product.archive', data: { id: product.id } });
                onClose();
              }}
            >
              {t('rental.kuota.remove')}
            </GhostButton>
          )}
          <ApplyButton
            disabled={name === '' || isTaken || product.price <= 0}
            onPress={() => {
              // The trimmed name comes after the spread so that it replaces the raw one.
              putOps({ op: 'kuota_product.put', data: { ...product, name } });
              onClose();
            }}
          />
        </>
      }
    >
      <View style={styles.block}>
        <TextField
          value={product.name}
          maxLength={60}
          placeholder={t('rental.kuota.name')}
          accessibilityLabel={t('rental.kuota.name')}
          onChangeText={(text) => change({ name: text })}
        />
        {isTaken && <Note tone="danger">{t('rental.kuota.nameTaken')}</Note>}
        <TextField
          mono
          prefix="Rp"
          value={product.price ? fmtNum(product.price) : ''}
          maxLength={12}
          keyboardType="number-pad"
          placeholder={t('rental.kuota.price')}
          accessibilityLabel={t('rental.kuota.price')}
          onChangeText={(text) => change({ price: padMoney(amountDigits(text)) })}
        />
        <View style={styles.chips}>
          {config.kelas.map((kelas) => (
            <SelectChip
              key={kelas.id}
              label={nameOf(kelas)}
              selected={kelas.id === product.kelas_id}
              onPress={() => change({ kelas_id: kelas.id })}
            />
          ))}
        </View>
      </View>
      <StepRow
        label={t('rental.kuota.minutes')}
        text={timeSpan(minutes, t)}
        onLess={minutes > HOUR ? () => change({ minutes: Math.max(HOUR, minutes - HOUR) }) : undefined}
        onMore={() => change({ minutes: minutes + HOUR })}
        last
      />
      <View style={[styles.chips, styles.block]}>
        {EXPIRIES.map((days) => (
          <SelectChip
            key={String(days)}
            label={expiryText(days, t)}
            selected={(product.expiry_days ?? null) === days}
            onPress={() => change({ expiry_days: days })}
          />
        ))}
      </View>
      <DayHours
        label={t('rental.kuota.limited')}
        hours={{
          days: product.window_days ?? null,
          startMin: product.window_start_min ?? 0,
          endMin: product.window_end_min ?? 0,
        }}
        onChange={({ days, startMin, endMin }) =>
          change({
            window_days: days,
            window_start_min: startMin,
            window_end_min: endMin,
            ...(days === null && { crossing: '' }),
          })
        }
        last={!isLimited}
      />
      {isLimited && (
        <ToggleRow
          label={t('rental.kuota.whole')}
          desc={t('rental.kuota.wholeDesc')}
          value={product.crossing === 'unusable'}
          onChange={(whole) => change({ crossing: whole ? 'unusable' : '' })}
          last
        />
      )}
      {!isNew && <Note>{t('rental.kuota.kept')}</Note>}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  block: { gap: 12, paddingVertical: 8 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  price: { fontSize: 16, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
