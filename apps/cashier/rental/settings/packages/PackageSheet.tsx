/*
 * Edits one package as a draft in the sheet's state and shows what the guest would pay for it.
 * Most edits go through change, while the price, the price mode and the paid minutes each use
 * their own domain function; all of them give back a whole new draft. The normal price and the
 * preview are worked out again from that draft on each render. Nothing leaves the sheet until a
 * put or an archive goes to putOps, and the removal first passes through useTakeAway.
 */
import type { RentalConfig, RentalOutlet, RentalPackage } from '@meradin/domain/rental/config';
import { comparableName } from '@meradin/domain/rental/setup/comparableName';
import {
  isPaidByMinutes,
  withFixedPrice,
  withPackageFields,
  withPaidMinutes,
  withPriceMode,
} from '@meradin/domain/rental/setup/packageEdit';
import { rentalPackagePreview } from '@meradin/domain/rental/setup/packagePreview';
import { rentalPackageNormal, rentalPackagePrices } from '@meradin/domain/rental/setup/packageReference';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../../api/http/serverClock';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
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
import { Segmented } from '../../../kit/settings/Segmented';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useTakeAway } from '../../../shell/useTakeAway';
import { ApplyButton } from '../../ApplyButton';
import { StepRow } from '../../StepRow';
import { kelasOf } from '../configPrices';
import { putOps } from '../draftStore';
import { priceRange } from '../home/homeTexts';
import { DayHours } from './DayHours';
import { type MenuChoice, nameOfVariant, variantPrices } from './menuChoices';
import { PackageItemSheet } from './PackageItemSheet';

/**
 * The step for both the package's time and its paid minutes.
 */
const STEP_MIN = 30;
/**
 * One day, 1440 minutes, is as far as the duration can be stepped up.
 */
const LONGEST_MIN = 24 * 60;

interface PackageSheetProps {
  config: RentalConfig;
  outlet: RentalOutlet;
  menu: readonly MenuChoice[];
  /**
   * Where the draft begins: a package from the config, an empty one or a suggestion. Changes to
   * this prop don't reach a sheet that is already open.
   */
  sold: RentalPackage;
  /**
   * Comes from the caller, as a draft doesn't show whether it was saved before. It decides the
   * title and whether there is something to remove.
   */
  isNew: boolean;
  onClose: () => void;
}

/** One package: its time, its price, what comes with it and when it is sold. */
export function PackageSheet({ config, outlet, menu, isNew, onClose, ...props }: PackageSheetProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const place = useTillOutlet();
  // The draft. props.sold stays beside it for the title and the question before removing, which
  // use the name the package was opened with.
  const [sold, setSold] = useState(props.sold);
  const [isPicking, setPicking] = useState(false);
  const { takeAway, busy, sheet } = useTakeAway();
  // Follows the draft's class. The chips offer only classes of this same category, so choosing one
  // can't move the package to another category.
  const category = config.kelas.find(({ id }) => id === sold.kelas_id)?.category_id ?? '';
  const classes = kelasOf(config, category);
  // Goes through withPackageFields, with the config at hand, and not through a plain spread. It
  // builds on the draft of this render, so fields that belong together go in one call; two calls
  // from one event would keep only the second.
  const change = (fields: Partial<RentalPackage>) => setSold(withPackageFields(config, sold, fields));
  const name = sold.name.trim();
  // A name has to be unique within its class only: two classes may each have a package of the same
  // name. Choosing another class can therefore make a name taken that was free before.
  const isTaken = config.packages.some(
    (each) =>
      each.id !== sold.id &&
      each.kelas_id === sold.kelas_id &&
      comparableName(each.name) === comparableName(name),
  );
  // Swaps the price field for the paid minutes. The paid_minutes! further down relies on this
  // check.
  const isPaid = isPaidByMinutes(sold);
  // The clock gives milliseconds, while the preview gets whole seconds.
  const now = Math.floor(clockNow() / 1000);
  // Gives either a code, where there is no price to show, or the amounts. Of the codes only
  // package_item_unpriced gets a message; with another one the place at the bottom stays empty. It
  // doesn't hold back the apply button, which looks at the name and the price.
  const preview = rentalPackagePreview(config, outlet.id, sold, now, variantPrices(menu, place));
  // The subtitle shows 0 where there is no normal price.
  const normal = rentalPackageNormal(config, sold) ?? 0;
  // Makes the props of a StepRow; a missing handler means that there is no further step that way.
  // The top is cut to most: with 105 paid minutes in a package of 120, one step more gives
  // min(120, 135) = 120, and then onMore is gone. For the paid minutes most is the package's own
  // duration, so the row can't step past the time that is sold.
  const duration = (minutes: number, set: (minutes: number) => void, most: number) => ({
    text: timeSpan(minutes, t),
    onLess: minutes > STEP_MIN ? () => set(minutes - STEP_MIN) : undefined,
    onMore: minutes < most ? () => set(Math.min(most, minutes + STEP_MIN)) : undefined,
  });
  // Keeps one entry for each variant, which the chips need, as they use its id as key and remove
  // by it. Picking a variant again raises its qty, from 2 to 3 for instance, and at 99 it stays
  // there.
  const addItem = (item_variant_id: string) => {
    const isThere = sold.items.some((item) => item.item_variant_id === item_variant_id);
    change({
      items: isThere
        ? sold.items.map((item) =>
            item.item_variant_id === item_variant_id ? { ...item, qty: Math.min(99, item.qty + 1) } : item,
          )
        : [...sold.items, { item_variant_id, qty: 1 }],
    });
    // Back to the editor with the draft intact: the picker was drawn by this same component, so
    // its state was never lost.
    setPicking(false);
  };
  // Asks through takeAway instead of archiving at once. The key and outletId name the package in
  // question, and the button is disabled while busy.
  const remove = () =>
    takeAway({
      needed: 'rental_package',
      key: sold.id,
      outletId: outlet.id,
      words: {
        title: t('takeAway.titleTpl', { name: props.sold.name }),
        counted: t('fitur.off.bookings'),
        body: t('takeAway.package.body'),
        yes: t('rental.pkg.remove'),
        no: t('common.cancel'),
      },
      // The archiving itself, left to takeAway to call. Only here does the sheet close, so a
      // removal that isn't carried out leaves the draft open.
      go: () => {
        putOps({ op: 'package.archive', data: { id: sold.id } });
        onClose();
      },
    });
  // These two returns stand below all the hooks, because React needs the same hooks in the same
  // order on each render. The removal's sheet goes before the picker and the editor.
  if (sheet) return sheet;
  if (isPicking) {
    return <PackageItemSheet name={name} menu={menu} onPick={addItem} onBack={() => setPicking(false)} />;
  }
  return (
    <ModalSheet
      width={560}
      title={isNew ? t('rental.pkg.new') : props.sold.name}
      subtitle={t('rental.pkg.normal', { normal: fmtIDR(normal) })}
      onClose={onClose}
      footer={
        <>
          {!isNew && (
            <GhostButton tone="danger" disabled={busy} onPress={remove}>
              {t('rental.pkg.remove')}
            </GhostButton>
          )}
          <ApplyButton
            disabled={name === '' || isTaken || sold.price <= 0}
            onPress={() => {
              // Sends the whole draft, with the name trimmed as it was checked.
              putOps({ op: 'package.put', data: { ...sold, name } });
              onClose();
            }}
          />
        </>
      }
    >
      <View style={styles.block}>
        <TextField
          value={sold.name}
          maxLength={60}
          placeholder={t('rental.pkg.name')}
          accessibilityLabel={t('rental.pkg.name')}
          onChangeText={(text) => change({ name: text })}
        />
        {isTaken && <Note tone="danger">{t('rental.pkg.nameTaken')}</Note>}
        {classes.length > 1 && (
          <View style={styles.chips}>
            {classes.map((kelas) => (
              <SelectChip
                key={kelas.id}
                label={kelas.name}
                selected={kelas.id === sold.kelas_id}
                onPress={() => change({ kelas_id: kelas.id })}
              />
            ))}
          </View>
        )}
        <Segmented
          full
          value={sold.kind}
          onChange={(kind) => change({ kind })}
          options={[
            { id: 'table', label: t('rental.pkg.kind.table') },
            { id: 'ticket', label: t('rental.pkg.kind.ticket') },
          ]}
        />
      </View>
      <StepRow
        label={t('rental.pkg.duration')}
        {...duration(sold.duration_min, (duration_min) => change({ duration_min }), LONGEST_MIN)}
      />
      <View style={styles.block}>
        {sold.kind === 'table' && config.paid_price_available !== false && (
          <Segmented
            full
            value={isPaid ? 'paid_minutes' : 'fixed'}
            onChange={(mode) => setSold(withPriceMode(config, sold, mode))}
            options={[
              { id: 'fixed', label: t('rental.pkg.price.fixed') },
              { id: 'paid_minutes', label: t('rental.pkg.price.paid') },
            ]}
          />
        )}
        {!isPaid && (
          <TextField
            mono
            prefix="Rp"
            value={sold.price ? fmtNum(sold.price) : ''}
            maxLength={12}
            keyboardType="number-pad"
            placeholder={t('rental.pkg.price')}
            accessibilityLabel={t('rental.pkg.price')}
            onChangeText={(text) => setSold(withFixedPrice(sold, padMoney(amountDigits(text))))}
          />
        )}
      </View>
      {isPaid && (
        <StepRow
          label={t('rental.pkg.paid')}
          desc={priceRange(rentalPackagePrices(config, sold))}
          {...duration(
            sold.paid_minutes!,
            (minutes) => setSold(withPaidMinutes(config, sold, minutes)),
            sold.duration_min,
          )}
        />
      )}
      <View style={[styles.chips, styles.block]}>
        {sold.items.map(({ item_variant_id, qty }) => {
          // A variant can be gone from the menu while the package still has it. It stays in the
          // draft, marked by its border and its label, until someone removes it.
          const isSold = menu.some(({ variantId }) => variantId === item_variant_id);
          const label =
            menu.find(({ variantId }) => variantId === item_variant_id)?.label ??
            t('rental.pkg.goneTpl', { name: nameOfVariant(item_variant_id, locale) });
          // One press takes the item out whatever its qty: "3 × ..." goes as a whole, not down to
          // 2.
          return (
            <SelectChip
              key={item_variant_id}
              selected
              label={`${qty} × ${label}`}
              style={!isSold && { borderColor: theme.tonesRose.fg }}
              accessibilityLabel={t('rental.cfg.pkg.removeItem', { name: label })}
              trailing={<I.X size={14} />}
              onPress={() =>
                change({ items: sold.items.filter((item) => item.item_variant_id !== item_variant_id) })
              }
            />
          );
        })}
        {sold.kind === 'table' && (
          <GhostButton icon={I.Plus} onPress={() => setPicking(true)}>
            {t('rental.pkg.addItem')}
          </GhostButton>
        )}
      </View>
      {sold.kind === 'ticket' && sold.items.length > 0 && (
        <Note tone="gold">{t('rental.pkg.ticketAlone')}</Note>
      )}
      <DayHours
        label={t('rental.pkg.limited')}
        hours={{
          days: sold.sales_days ?? null,
          startMin: sold.sales_start_min,
          endMin: sold.sales_end_min,
        }}
        onChange={({ days, startMin, endMin }) =>
          change({ sales_days: days, sales_start_min: startMin, sales_end_min: endMin })
        }
      />
      {'code' in preview ? (
        preview.code === 'package_item_unpriced' && <Note tone="danger">{t('rental.pkg.unpriced')}</Note>
      ) : (
        <Note>
          {t(preview.timeTax > 0 ? 'rental.pkg.guestPaysTax' : 'rental.pkg.guestPays', {
            total: fmtIDR(preview.guestPays),
            time: fmtIDR(preview.timeShare),
            tax: fmtIDR(preview.timeTax),
          })}
        </Note>
      )}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  block: { gap: 12, paddingVertical: 8 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
});
