/*
 * Shows a price table for each chosen kind and lets the owner type into one cell at a time with a
 * price pad. Pressing a cell builds a target that describes it, and the pad hands each amount back
 * together with that target. The amount is written to the draft either as the price of one cell or
 * as the offset of a whole column. The tables are derived from the draft, so they follow each
 * write.
 */
import type { RentalSetupDraft } from '@meradin/domain/rental/setup/setupDraft';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { Note } from '../../kit/settings/Note';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { DockedPricePad, PricePadSheet } from '../tariff/PricePad';
import { PriceTable } from '../tariff/PriceTable';
import { type PadTarget, usePricePad } from '../tariff/usePricePad';
import { draftPrices, MEMBER, setOffset, setTariffPrice, usualPrice } from './draftPrices';
import { editSetup } from './setupStore';
import { kindName } from './setupTexts';

/**
 * Kind, row name and column key together find the cell again, both when writing and when looking
 * for the next one. The other fields are what the pad displays.
 */
interface Target extends PadTarget {
  kind: string;
  row: string;
  column: string;
  title: string;
  sub: string;
  hint?: string;
  /** A difference to the regular price, not a price. */
  isOffset: boolean;
}

/** The second screen: what an hour costs. A usual hall changes nothing here. */
export function ScreenPrices({
  draft,
  wide,
  narrow,
}: {
  draft: RentalSetupDraft;
  wide: boolean;
  narrow: boolean;
}) {
  const t = useT();
  const locale = useLocale();
  // Without a typed amount the value the target was opened with is written. A typed 0 is an amount
  // and is kept.
  const pad = usePricePad<Target>((target, typed) => {
    const value = typed ?? target.value;
    // An offset holds for its whole column, so the row plays no part; a price belongs to one row
    // of one column.
    editSetup((next) =>
      target.isOffset
        ? setOffset(next, target.column, value)
        : setTariffPrice(next, target.column, target.row, value),
    );
  });

  const lists = draft.kinds.map(({ kind }) => ({ kind, ...draftPrices(draft, kind, t, locale) }));
  // Describes a cell for the pad, or gives null if the column is unknown or the row has no cells.
  // The same function serves a pressed cell and the step to the next one.
  const targetOf = (kind: string, row: string, column: string): Target | null => {
    const list = lists.find((each) => each.kind === kind);
    // An unknown list or column gives -1, and reading that index yields undefined, so the check on
    // head below catches it.
    const index = list?.columns.findIndex(({ key }) => key === column) ?? -1;
    const head = list?.columns[index];
    const tariff = list?.rows.find(({ name }) => name === row);
    if (!head || !tariff?.cells) return null;
    // The member column, and any column that follows another, holds a difference. Such a target
    // gets no hint of a usual price.
    const isOffset = column === MEMBER || draft.follows[column] != null;
    const usual = isOffset ? undefined : usualPrice(kind, row);
    const title =
      column === MEMBER
        ? t('rental.setup.price.padMember')
        : isOffset
          ? t('rental.setup.price.padFollow', { kelas: head.label })
          : t('rental.setup.price.padTitle', { band: row });
    // An offset has one key for its whole column, since every row edits the same number, while a
    // price has a key of its own per row. The pad shows offsets without their sign: -5000 opens as
    // 5000.
    return {
      key: isOffset ? `${kind} ${column}` : `${kind} ${column} ${row}`,
      kind,
      row,
      column,
      isOffset,
      title,
      sub: isOffset ? t('rental.setup.price.padSub') : `${head.label} · ${tariff.when}`,
      value: isOffset ? Math.abs(head.offset ?? 0) : (tariff.cells[index]?.amount ?? 0),
      ...(usual !== undefined && {
        hint: t('rental.setup.price.hint', { kind: kindName(draft, kind, t), price: fmtIDR(usual) }),
      }),
    };
  };

  const open = pad.target;
  const next = open && nextOf(open);
  // Goes down the same column and skips rows without cells. After the last row there is no next
  // one, and an offset never has one, because the rows below would edit the same number.
  function nextOf({ kind, column, row, isOffset }: Target): Target | null {
    const list = lists.find((each) => each.kind === kind);
    if (!list || isOffset) return null;
    const rows = list.rows.filter(({ cells }) => cells !== null);
    const after = rows[rows.findIndex(({ name }) => name === row) + 1];
    return after ? targetOf(kind, after.name, column) : null;
  }

  // Both pads take the same props, so only the place differs: beside the lists or in a sheet.
  const Pad = wide ? DockedPricePad : PricePadSheet;
  const padView = open && (
    <Pad
      fieldKey={open.key}
      title={open.title}
      sub={open.sub}
      value={open.value}
      hint={open.hint}
      refusal={pad.refusal}
      onType={pad.type}
      onDone={pad.close}
      next={next ? { label: next.row, onPress: () => pad.open(next) } : undefined}
    />
  );
  // A kind that already exists shows a note where its table would be, so none of its cells can be
  // opened. A typed offset is kept from the table, which would otherwise have a difference where
  // it expects a price.
  return (
    <View style={wide && styles.side}>
      <View style={styles.lists}>
        {lists.map(({ kind, columns, rows }) => (
          <SettingsCard key={kind} title={kindName(draft, kind, t)} desc={t('rental.setup.price.perHour')}>
            {draft.kinds.some((each) => each.kind === kind && each.existing) ? (
              <Note>{t('rental.setup.price.joined')}</Note>
            ) : (
              <PriceTable
                columns={columns}
                rows={rows}
                narrow={narrow}
                active={open?.kind === kind ? open : null}
                typed={open?.isOffset ? null : pad.typed}
                onCell={(row, column) => pad.open(targetOf(kind, row, column))}
              />
            )}
          </SettingsCard>
        ))}
      </View>
      {wide ? <View style={styles.pad}>{padView}</View> : padView}
    </View>
  );
}

/**
 * On wide screens the pad's column keeps its 320 even with no cell open, so the lists don't shift
 * when the pad appears.
 */
const styles = StyleSheet.create({
  side: { flexDirection: 'row', alignItems: 'flex-start', gap: 16 },
  lists: { flexGrow: 1, flexShrink: 1, gap: 16 },
  pad: { width: 320 },
});
