import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { type PadUnit, padBaseQuantity } from '@meradin/domain/stock/stockUnits';
import type { Delivery, DeliveryAnswer, DeliveryLine, DeliveryReturn } from '@meradin/wire/stock/deliveries';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { correctDelivery, returnDelivery } from '../../api/stock/deliveries';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SelectChip } from '../../kit/controls/SelectChip';
import { fmtIDR } from '../../kit/format/money';
import { groupThousands } from '../../kit/format/quantity';
import { useOneWrite } from '../../kit/load/useOneWrite';
import { SheetHeader } from '../../kit/modal/SheetHeader';
import { applyFieldKey } from '../../kit/pad/applyFieldKey';
import { PadGrid } from '../../kit/pad/PadGrid';
import { PadPane } from '../../kit/pad/PadPane';
import type { PadKey } from '../../kit/pad/padKeys';
import { padMoney, padTextOf } from '../../kit/pad/padValue';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Note } from '../../kit/settings/Note';
import { useToast } from '../../kit/toast/useToast';
import { openView } from '../../shell/currentView';
import { Readout, Result } from '../Readout';
import { usePayers } from '../receive/usePayers';
import type { StockRow } from '../stockRows';
import { useGuardedGoods } from '../useGuardedGoods';
import {
  CashChoice,
  cashToCorrect,
  correctedWorth,
  HiddenCashChoice,
  MoneyChips,
  PaidTooMuch,
  worthOf,
} from './DeliveryMoney';
import { cameText, lineName, lineRupiah, lineUnit } from './deliveryTexts';
import { PickSerials } from './PickSerials';

const MAX = 9_999_999;

type Field = 'came' | 'price' | 'back';
type Typed = Record<Field, string>;

/** What came of some goods and what it cost, to put right; or how many of them go back. */
export function DeliveryPad(props: {
  outletId: string;
  delivery: Delivery;
  line: DeliveryLine;
  row: StockRow | undefined;
  onClose: () => void;
  onDone: (changed: Delivery) => void;
}) {
  const t = useT();
  const toast = useToast();
  const { delivery, line, outletId } = props;
  const [unit] = useState(() => lineUnit(line, props.row));
  const price = lineRupiah(line, unit);
  const initial: Typed = {
    came: padTextOf(Number(line.quantity) / unit.factor),
    price: price ? String(price) : '',
    back: '',
  };
  const [typed, setTyped] = useState(initial);
  const [field, setField] = useState<Field>(price === null ? 'price' : 'came');
  const [settles, setSettles] = useState<DeliveryReturn['settles'] | null>(delivery.bill ? 'bill' : null);
  const [rest, setRest] = useState<DeliveryReturn['rest'] | null>(null);
  const [hasCash, setHasCash] = useState<boolean | null>(null);
  const [serials, setSerials] = useState<readonly string[]>([]);
  const payers = usePayers();
  const [payer, setPayer] = useState(delivery.paid_by);
  const guard = useGuardedGoods();
  const isOffline = useOnlineStatus() === 'offline';
  const sending = useOneWrite({ typed, field, settles, rest, hasCash, serials, payer });
  const { isFixed } = sending;
  /** After a lost answer the write of the first try is sent again, which knows no later one. */
  const changed = useRef<DeliveryAnswer>(undefined);
  const now = sending.about;
  const goesBack = now.field === 'back';

  const left = Number(line.quantity) - Number(line.returned);
  const came = padBaseQuantity(now.typed.came, unit) ?? 0;
  const back = line.has_serials ? now.serials.length : (padBaseQuantity(now.typed.back, unit) ?? 0);
  const isPriced = now.typed.price !== initial.price && padMoney(now.typed.price) > 0;
  const isOfOther = now.payer !== delivery.paid_by;
  const isChanged = came !== Number(line.quantity) || isPriced || isOfOther;
  const { owed_minor: owed = delivery.bill?.left_minor ?? 0 } = delivery;
  const over = goesBack && now.settles === 'bill' ? worthOf(back, line.unit_cost_micros) - owed : 0;
  const cost = isPriced ? microsOf(now.typed, unit) : undefined;
  const worth = correctedWorth(delivery, line, { came, cost });
  const cash = goesBack ? null : cashToCorrect(delivery, worth);
  const hidesCash = !goesBack && delivery.has_cash === true && isChanged;
  const asksMoney = goesBack
    ? Boolean(line.unit_cost_micros) && (now.settles === null || (over > 0 && now.rest === null))
    : (cash !== null || hidesCash) && now.hasCash === null;

  const send = () =>
    guard(!goesBack && now.hasCash === true)((approval) => {
      const write = async (client_event_id: string, token: string | undefined) => {
        const quantity = padQuantityText(goesBack ? back : came);
        changed.current = goesBack
          ? await returnDelivery(
              outletId,
              delivery.id,
              {
                client_event_id,
                settles: now.settles ?? 'nothing',
                // Whoever sees no costs can't know that there is any.
                rest: now.rest ?? (line.unit_cost_micros === undefined ? 'nothing' : undefined),
                lines: [{ id: line.id, quantity, ...(line.has_serials && { serials: [...now.serials] }) }],
              },
              token,
            )
          : await correctDelivery(
              outletId,
              delivery.id,
              {
                client_event_id,
                ...(cash && now.hasCash && { corrects_cash: true }),
                ...(hidesCash && { corrects_cash: now.hasCash === true }),
                ...(isOfOther && { paid_by: now.payer }),
                lines: [
                  { id: line.id, quantity, ...(isPriced && { unit_cost_micros: microsOf(now.typed, unit) }) },
                ],
              },
              token,
            );
      };
      return sending.send(write, approval, () => {
        const name = lineName(line, props.row);
        const text = goesBack
          ? t('deliveries.backTpl', { name, quantity: cameText(t, back, line) })
          : t('deliveries.savedTpl', { name });
        const { wait_again: who = [] } = changed.current ?? {};
        const waiting = who.length > 0 && t('deliveries.waitAgainTpl', { who: who.join(', ') });
        toast.show([text, waiting].filter(Boolean).join('. '), {
          ...(waiting
            ? {
                tone: 'warn',
                wrap: true,
                ms: 12_000,
                action: { label: t('preorderArrivals.see'), onPress: () => openView('preorder') },
              }
            : { tone: 'success' }),
        });
        props.onDone(changed.current?.delivery ?? delivery);
      });
    });

  const label = isOffline
    ? t('stock.save.offline')
    : isFixed
      ? t('stock.save.again')
      : asksMoney && (back > 0 || !goesBack)
        ? t('deliveries.choose')
        : goesBack
          ? back > 0
            ? t('deliveries.returnTpl', { quantity: cameText(t, back, line) })
            : t('deliveries.return')
          : t('deliveries.save');
  const isReady = !asksMoney && (goesBack ? back > 0 : isChanged);
  return (
    <>
      <SheetHeader
        title={lineName(line, props.row)}
        subtitle={delivery.supplier_name}
        onClose={isFixed ? undefined : props.onClose}
        margin={16}
      />
      <PadPane
        keys={
          goesBack && line.has_serials ? (
            <PickSerials
              outletId={outletId}
              line={line}
              chosen={serials}
              disabled={isFixed}
              onChange={setSerials}
            />
          ) : (
            <Keys
              unit={unit}
              field={field}
              disabled={isFixed || line.is_fixed === true || (field === 'came' && line.has_serials === true)}
              text={typed[field]}
              isFresh={typed[field] === initial[field]}
              onType={(text) => {
                const isMore = field === 'back' && (padBaseQuantity(text, unit) ?? 0) > left;
                setTyped({ ...typed, [field]: isMore ? padTextOf(left / unit.factor) : text });
              }}
            />
          )
        }
        foot={
          <>
            {!goesBack && isChanged && !cash && !hidesCash && <Note>{t('deliveries.about')}</Note>}
            <PrimaryCta
              label={label}
              busy={sending.isBusy}
              disabled={!isReady || isOffline || line.is_fixed === true}
              onPress={send}
              testID="delivery-save"
            />
          </>
        }
      >
        <Figures
          line={line}
          unit={unit}
          typed={now.typed}
          field={now.field}
          back={back}
          left={left}
          onField={setField}
        />
        {isFixed ? (
          <Note tone="gold">{t('stock.unsure')}</Note>
        ) : line.is_fixed ? (
          <Note tone="gold">{t('error.code.deliveryInOtherUnit')}</Note>
        ) : (
          <>
            {line.has_serials && !goesBack && field === 'came' && <Note>{t('deliveries.numbered')}</Note>}
            <ChipRow>
              <SelectChip
                label={t('deliveries.return')}
                selected={goesBack}
                onPress={() => setField(goesBack ? 'came' : 'back')}
              />
            </ChipRow>
            {goesBack && line.unit_cost_micros && (
              <MoneyChips
                ways={['bill', 'drawer', 'nothing']}
                owed={owed}
                chosen={settles}
                onChoose={setSettles}
              />
            )}
            {over > 0 && (
              <>
                <Note>{t('deliveries.overTpl', { owed: fmtIDR(owed), rest: fmtIDR(over) })}</Note>
                <MoneyChips ways={['drawer', 'nothing']} owed={owed} chosen={rest} onChoose={setRest} />
              </>
            )}
            {goesBack && (settles === 'nothing' || rest === 'nothing') && (
              <Note>{t('deliveries.transferredBack')}</Note>
            )}
            {!goesBack && delivery.paid_by && (
              <ChipRow>
                {payers.map(({ id, label }) => (
                  <SelectChip key={id} label={label} selected={payer === id} onPress={() => setPayer(id)} />
                ))}
              </ChipRow>
            )}
            {!goesBack && <PaidTooMuch paid={delivery.paid_minor} worth={worth} />}
            {cash && <CashChoice cash={cash} chosen={hasCash} onChoose={setHasCash} />}
            {hidesCash && <HiddenCashChoice chosen={hasCash} onChoose={setHasCash} />}
          </>
        )}
        {sending.error && <Note tone="danger">{sending.error}</Note>}
      </PadPane>
    </>
  );
}

const padQuantityText = (quantity: number) => String(Number(quantity.toFixed(6)));
const microsOf = ({ price }: Typed, unit: PadUnit) =>
  Math.round((padMoney(price) * MICROS_PER_RUPIAH) / unit.factor);

function Figures(props: {
  line: DeliveryLine;
  unit: PadUnit;
  typed: Typed;
  field: Field;
  back: number;
  left: number;
  onField: (field: Field) => void;
}) {
  const t = useT();
  const { line, unit, typed, field, back, left, onField } = props;
  const label = unit.label || t('stock.pieces');
  const tile = (which: Field, name: string, value: string) => (
    <Readout
      label={name}
      value={value}
      isEmpty={typed[which] === ''}
      active={field === which}
      onPress={() => onField(which)}
    />
  );
  if (field === 'back')
    return (
      <View style={styles.row}>
        {tile(
          'back',
          t('deliveries.back'),
          line.has_serials ? String(back) : `${groupThousands(typed.back) || '0'} ${label}`,
        )}
        <Result label={t('deliveries.stays')} value={cameText(t, left - back, line)} />
      </View>
    );
  return (
    <View style={styles.row}>
      {tile('came', t('receive.came'), `${groupThousands(typed.came) || '0'} ${label}`)}
      {line.unit_cost_micros !== undefined &&
        tile(
          'price',
          t('stock.priceTpl', { unit: label }),
          typed.price ? fmtIDR(padMoney(typed.price)) : 'Rp –',
        )}
    </View>
  );
}

function Keys(props: {
  unit: PadUnit;
  field: Field;
  text: string;
  /** Nothing was typed yet: the next key begins anew. */
  isFresh: boolean;
  disabled: boolean;
  onType: (text: string) => void;
}) {
  const t = useT();
  const isPhone = useIsPhone();
  const { unit, field } = props;
  const isMoney = field === 'price';
  const mode = isMoney ? 'money' : unit.decimal ? 'decimal' : 'count';
  return (
    <PadGrid
      onKey={(key) => {
        const before = props.isFresh && key !== 'back' ? '' : props.text;
        props.onType(applyFieldKey(before, key as PadKey, mode, isMoney ? {} : { max: MAX }));
      }}
      onHoldBack={() => props.onType('')}
      restore={() => props.onType(props.text)}
      left={isMoney ? { k: '000' } : unit.decimal ? { k: ',', label: t('pad.comma') } : undefined}
      disabled={props.disabled}
      keyHeight={isPhone ? 56 : 78}
    />
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
});
