/*
 * Shows the in-stock serial numbers of one variant, lets them be picked, and either adds the
 * picked pieces to the order or, with `parts`, writes them onto lines that are in it already. The
 * list is fetched per outlet and variant, less what the order holds, and the search text narrows
 * it further. Scans and submitted text go through `submit`, taps on a row through `toggle`; both
 * end in `picked`, which `done` hands on. A number that isn't listed can be registered from here,
 * which also ticks it.
 */
import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DisplayError } from '../../api/http/apiError';
import { apiErrorCode } from '../../api/http/errors';
import { translateApiError } from '../../api/http/translateApiError';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { fetchInStockSerials, lookupSerial, registerSerials } from '../../api/stock/serials';
import { useTitipanSettings } from '../../api/titipan/useTitipanSettings';
import { newClientEventId } from '../../api/write/clientEventId';
import { addItem, addSerialLines } from '../../cart/addItem';
import { useCart } from '../../cart/cartStore';
import { unitPrice } from '../../cart/newLine';
import { canOrderAhead } from '../../cart/stockGuard';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { dayLabel } from '../../kit/dates/dayLabel';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Spinner } from '../../kit/motion/Spinner';
import { ScanCatcher } from '../../kit/scan/ScanCatcher';
import { submittedScanText } from '../../kit/scan/submittedScanText';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { playScanCue } from '../../platform/media/scanCue';
import { newMark } from '../../preorder/cart/newMark';
import { useGuarded } from '../../session/approval/useGuarded';
import { closeSheet, type NumberedPart } from '../sheets';
import { askNumbers, numberPart } from './askNumbers';
import { ChoiceButton } from './ChoiceButton';

/**
 * How many characters must follow a missed number before they are taken for a scan of their own.
 */
const SHORTEST_SCAN = 4;

/**
 * Case and outer spaces don't matter: " ab12" and "AB12" are one number.
 */
const isSame = (one: string, other: string) => one.trim().toLowerCase() === other.trim().toLowerCase();

/** Whoever has bought it must not find it sold to somebody else. */
async function isSold(serial: string, variantId: string): Promise<boolean> {
  try {
    const piece = await lookupSerial(serial);
    // The same number sold under another variant doesn't count as sold here.
    return piece.status === 'sold' && piece.item_variant_id === variantId;
  } catch (error) {
    // A number the server doesn't know can't have been sold. Other failures are thrown on, so that
    // `register` stops instead of writing without an answer.
    if (apiErrorCode(error) === 'serial_not_found') return false;
    throw error;
  }
}

/** Which pieces the customer takes: each has a number of its own, which is scanned or ticked. */
export function SerialPickSheet(props: {
  item: CatalogItem;
  name: string;
  sizeId?: string;
  /** They are in a package of the order already. */
  parts?: readonly NumberedPart[];
}) {
  const { item, name, sizeId, parts } = props;
  const t = useT();
  const theme = useThemeOnly();
  const outletId = useTillPairing()?.outletId ?? '';
  const { variantsOf } = useCatalog();
  const size = sizeId ? variantsOf(item.id).find(({ id }) => id === sizeId) : undefined;
  // An item opened without a size still needs a variant to ask for: its sole one, or else the
  // first in the catalog.
  const variantId = sizeId ?? item.sole_variant_id ?? variantsOf(item.id)[0]?.id ?? '';
  const inCart = useCart(({ order }) => order);
  const orderType = useCart((cart) => cart.orderType);
  const platform = useCart((cart) => cart.platform);
  // Undefined until a fetch has succeeded, which is not the same as an empty list: the spinner,
  // the retry button and the offer to register all depend on the difference.
  const [known, setKnown] = useState<readonly string[]>();
  const [returned, setReturned] = useState<ReadonlySet<string>>(new Set());
  const [error, setError] = useState<unknown>(null);
  const [typed, setTyped] = useState('');
  const question = { title: t('serial.register'), subtitle: `${name} · ${typed.trim()}` };
  const guard = useGuarded('inventory.adjust', question);
  /** Submitted and not found: it stays to be read, and the next scan is typed behind it. */
  const [missed, setMissed] = useState('');
  const [picked, setPicked] = useState<readonly string[]>([]);
  // Kept over failed attempts, so that a retry goes out under the same id; `register` makes a new
  // one only after a success.
  const [eventId, setEventId] = useState(newClientEventId);

  // Serves both the effect and the retry button. It is memoized because the effect depends on it:
  // a new function on every render would fetch again after every answer.
  const read = useCallback(() => {
    setError(null);
    fetchInStockSerials(outletId, variantId).then((serials) => {
      // Returned pieces stay in the list and can be picked; they are remembered only for the note
      // on their row.
      const back = serials.filter(({ status }) => status === 'returned');
      setReturned(new Set(back.map(({ serial_no }) => serial_no)));
      setKnown(serials.map(({ serial_no }) => serial_no));
    }, setError);
  }, [outletId, variantId]);
  useEffect(read, [read]);

  // Looks at every line of this item, whatever its size, so that a piece in the order isn't
  // offered a second time.
  const taken = inCart.flatMap(({ itemId, serialNos = [] }) => (itemId === item.id ? serialNos : []));
  const free = (known ?? []).filter((serial) => !taken.includes(serial));
  // Without text everything free is shown; "12" keeps "A123" and drops "B300".
  const shown = free.filter((serial) => serial.toLowerCase().includes(typed.trim().toLowerCase()));
  const toggle = (serial: string) =>
    setPicked(picked.includes(serial) ? picked.filter((each) => each !== serial) : [...picked, serial]);
  /** A scan ticks its row; it never takes the tick away again. */
  const submit = (submitted: string) => {
    // The missed text is still in the field, so the next scan arrives glued to it: after a missed
    // "AAA1" the field submits "AAA1BBB2", and "BBB2" is what was added.
    const added = missed && submitted.startsWith(missed) ? submitted.slice(missed.length) : '';
    const named = (text: string) => free.find((each) => isSame(each, text));
    // The whole text goes first, since a longer number may begin with the missed one: after a
    // missed "123", typing on to "1234" must find "1234" and not "4".
    const serial = named(submitted) ?? named(added);
    // A hand adds a character or two, a scanner a whole number.
    const text = added.length >= SHORTEST_SCAN ? added : submitted;
    playScanCue(serial ? 'hit' : 'warn');
    // A hit empties the field for the next scan. After a missed "AAA1", an unknown "AAA1BBB2"
    // leaves just "BBB2", as four characters were added, while "AAA1B" stays whole as a number
    // corrected by hand.
    setMissed(serial ? '' : text);
    setTyped(serial ? '' : text);
    if (!serial) return;
    if (!picked.includes(serial)) setPicked([...picked, serial]);
  };
  // Waits for the loaded list: before that no row matches, simply because none is known.
  const isNew = known !== undefined && typed.trim() !== '' && shown.length === 0;
  // Runs under the `inventory.adjust` guard and sends the approval's token along if there is one.
  // After a success the number joins the list and is ticked without another fetch; after a failure
  // the typed text stays for the next try.
  const register = () =>
    guard.run(async (approval) => {
      const serial = typed.trim();
      const body = { client_event_id: eventId, outlet_id: outletId, item_variant_id: variantId };
      try {
        setError(null);
        // Asked before anything is written. Returning here leaves the event id unused and the text
        // in the field.
        if (await isSold(serial, variantId)) {
          setError(new DisplayError(t('serial.soldTpl', { serial })));
          return;
        }
        await registerSerials({ ...body, serial_nos: [serial] }, approval?.token);
        setEventId(newClientEventId());
        setKnown((now = []) => [...now, serial]);
        setPicked([...picked, serial]);
        setMissed('');
        setTyped('');
      } catch (failure) {
        setError(failure);
      }
    });
  // Nobody can pick one of none, but the customer may wait for the next.
  const isAhead = !parts && known !== undefined && free.length === 0 && canOrderAhead(item);
  // A hook has to run on every render, so an item that can't be ordered ahead passes no outlet
  // instead of skipping the call.
  const mark = newMark(useTitipanSettings(canOrderAhead(item) ? outletId : undefined), item);
  const locale = useLocale();
  // Feeds only the amount on the add button: three picked at 50,000 read 150,000.
  const price = parts ? 0 : unitPrice(item, { orderType, platform }, size);
  // Closes first, because for a package `askNumbers` may open the sheet for the next part, and
  // closing afterwards would take that one away. An empty list means going on without numbers: a
  // plain item is still added, and a part keeps its line as it is while the next one is asked for.
  const done = (serials: readonly string[]) => {
    closeSheet();
    if (!parts) {
      if (serials.length > 0) addSerialLines(item, size, serials);
      else void addItem(item, { variant: size });
      return;
    }
    // The sheet serves the first part, and `askNumbers` never opens it with an empty list, hence
    // the `!` below. Handing on only the others makes each round one shorter, so the chain ends.
    const [part, ...others] = parts;
    if (serials.length > 0) numberPart(part!.lineId, serials);
    askNumbers(others);
  };
  return (
    <ModalSheet
      title={name}
      subtitle={t('serial.title')}
      width={480}
      onClose={closeSheet}
      footer={
        <>
          <GhostButton onPress={() => done([])}>{t('serial.without')}</GhostButton>
          {isAhead ? (
            <PrimaryCta
              testID="preorder-ask"
              icon={I.Calendar}
              label={t('preorderCart.ask', { day: dayLabel(mark.readyDate, locale) })}
              onPress={() => {
                // There is no piece to number yet, so the line goes in with the preorder mark
                // instead of serials.
                void addItem(item, { variant: size }, mark);
                closeSheet();
              }}
              style={styles.add}
            />
          ) : (
            <PrimaryCta
              label={
                // The package has been added already, and its price has nothing to do with the number.
                parts
                  ? t('common.save')
                  : t('serial.addTpl', { n: picked.length, amount: formatIDR(price * picked.length) })
              }
              disabled={picked.length === 0}
              onPress={() => done(picked)}
              style={styles.add}
            />
          )}
        </>
      }
    >
      {/* After a tap on a row the field has lost the focus. */}
      <ScanCatcher onScan={({ code }) => submit(code)} />
      <TextField
        autoFocus
        prefixIcon={I.Scan}
        value={typed}
        onChangeText={setTyped}
        onSubmitEditing={(event) => submit(submittedScanText(event, typed))}
        submitBehavior="submit"
        autoCorrect={false}
        autoCapitalize="none"
        placeholder={t('serial.search')}
        accessibilityLabel={t('serial.search')}
      />
      <View style={styles.rows}>
        {!known && !error && <Spinner />}
        {shown.map((serial) => (
          <ChoiceButton
            key={serial}
            role="checkbox"
            label={serial}
            amount={0}
            note={returned.has(serial) ? t('serial.status.returned') : undefined}
            chosen={picked.includes(serial)}
            onPress={() => toggle(serial)}
          />
        ))}
        {known && free.length === 0 && typed.trim() === '' && (
          <MutedText style={styles.note}>{t('serial.none')}</MutedText>
        )}
        {isNew && guard.isOffered && (
          <GhostButton icon={I.Plus} onPress={() => void register()}>
            {t('serial.registerTpl', { serial: typed.trim() })}
          </GhostButton>
        )}
        {error !== null && (
          <View role="alert" style={styles.trouble}>
            <Text style={[styles.note, { color: theme.tonesRose.fg }]}>{translateApiError(error, t)}</Text>
            {!known && <GhostButton onPress={read}>{t('common.retry')}</GhostButton>}
          </View>
        )}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  add: { flex: 1 },
  rows: { gap: 8, paddingVertical: 12 },
  note: { paddingVertical: 8, fontSize: 15, lineHeight: 20 },
  trouble: { gap: 8 },
});
