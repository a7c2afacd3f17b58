/*
 * Lets somebody type how much of one batch is thrown away, then sends it. What is typed lives in
 * the store of `./writeOff`, not in the view: keys, chip and note change that store, and the new
 * state has to come back through `open`. From the text a quantity in base units is worked out, and
 * it feeds the approval's subtitle, the button, what is left and the request. Once a sending has
 * ended unsure, the pad can't be changed or closed; sending the same again is the way on.
 */
import { padBaseQuantity } from '@meradin/domain/stock/stockUnits';
import { StyleSheet, View } from 'react-native';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { useAttempt } from '../../kit/load/useAttempt';
import { SheetHeader } from '../../kit/modal/SheetHeader';
import { PadPane } from '../../kit/pad/PadPane';
import { padTextOf } from '../../kit/pad/padValue';
import { Note } from '../../kit/settings/Note';
import { useToast } from '../../kit/toast/useToast';
import { useGuarded } from '../../session/approval/useGuarded';
import { FigureKeys } from '../FigureKeys';
import { NoteChip } from '../NoteChip';
import { daysUntil, useOutletToday } from '../outletDay';
import { Readout, Result } from '../Readout';
import type { StockRow } from '../stockRows';
import { stockText, typedText } from '../stockTexts';
import { useWasteUndo } from '../useWasteUndo';
import { batchName, expiryText } from './expiryText';
import { closeWriteOff, noteWriteOff, sendWriteOff, typeWriteOff, type WriteOff } from './writeOff';

/** How much of a batch is thrown away. */
export function WriteOffPad({ open, row }: { open: WriteOff; row: StockRow | undefined }) {
  const t = useT();
  const toast = useToast();
  const today = useOutletToday();
  // Only a definite 'offline' blocks the button; with any other status the sending is tried.
  const isOffline = useOnlineStatus() === 'offline';
  const outletId = useTillPairing()?.outletId;
  const { busy, attempt } = useAttempt({ inToast: true });
  const undoOf = useWasteUndo();
  const { batch, unit, text, isUnsure = false } = open;
  const name = batchName(batch, row);
  const available = Number(batch.available_qty);
  // An empty text counts as 0, which disables the button. The cap also holds for a text that
  // didn't come from the keys, such as the one given on opening: with 12 left, a text worth 20
  // sends 12.
  const quantity = Math.min(available, padBaseQuantity(text, unit) ?? 0);
  const inUnit = (amount: number) => stockText(t, amount, row?.unit);
  const about = `${name}: ${t('stock.intent.waste')} ${inUnit(quantity)}`;
  const { run } = useGuarded('inventory.adjust', { subtitle: about });

  const send = () =>
    run((approval) =>
      attempt(async () => {
        // Without a paired outlet nothing is sent, and what was typed stays open.
        if (!outletId) return;
        // Batch, note and event id are taken from the store; only the quantity comes from here. It
        // throws when the sending fails, so the toast below is reached only once the server has
        // answered.
        const wasteId = await sendWriteOff(outletId, quantity, approval?.token);
        toast.show(t('expiry.doneTpl', { name, quantity: inUnit(quantity) }), {
          tone: 'success',
          ...(wasteId && undoOf(outletId, [wasteId], about)),
        });
      }),
    );
  // The order matters: being offline comes first because the button is disabled then, and after an
  // unsure sending the offer to send again hides the quantity.
  const label = isOffline
    ? t('stock.save.offline')
    : isUnsure
      ? t('stock.save.again')
      : quantity > 0
        ? t('expiry.submitTpl', { quantity: inUnit(quantity) })
        : t('expiry.submit');
  return (
    <>
      <SheetHeader
        title={name}
        subtitle={`${t('receive.batchTpl', { code: batch.batch_code })} · ${expiryText(t, daysUntil(batch.expiry_date, today))}`}
        onClose={isUnsure ? undefined : closeWriteOff}
        margin={16}
      />
      <PadPane
        keys={
          <FigureKeys
            mode={unit.decimal ? 'decimal' : 'count'}
            text={text}
            typing={{ begins: () => quantity === available }}
            onType={(next) => {
              // There is no more of it.
              const isMore = (padBaseQuantity(next, unit) ?? 0) > available;
              // The text is in the typed unit, `available` in base units, hence the division: with
              // 1500 left and a factor of 1000, typing 2 becomes the text for 1.5.
              typeWriteOff(isMore ? padTextOf(available / unit.factor) : next);
            }}
            disabled={isUnsure}
          />
        }
        foot={
          <PrimaryCta
            label={label}
            busy={busy}
            disabled={quantity <= 0 || isOffline}
            onPress={send}
            testID="write-off"
          />
        }
      >
        <View style={styles.row}>
          <Readout
            label={t('stock.typed.waste')}
            value={typedText(t, { text, unit })}
            isEmpty={text === ''}
            active
            onPress={() => {}}
          />
          <Result label={t('expiry.leftOfBatch')} value={inUnit(available - quantity)} />
        </View>
        {isUnsure ? (
          <Note tone="gold">{t('stock.unsure')}</Note>
        ) : (
          <View style={styles.row}>
            <SelectChip
              label={t('expiry.allTpl', { quantity: inUnit(available) })}
              selected={quantity === available}
              onPress={() => typeWriteOff(padTextOf(available / unit.factor))}
            />
            <NoteChip note={open.note ?? ''} onChange={noteWriteOff} />
          </View>
        )}
      </PadPane>
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
});
