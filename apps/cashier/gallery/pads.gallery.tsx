/*
 * Shows the number entry controls in working form: bare keypads, tiles that open from a value,
 * phone fields and a stock counting sheet. Each sample owns its value as a string in local state
 * and passes it down with a setter, so a key press travels up through the callback and returns as
 * new text. Numbers stay strings because half-typed input, an empty field and a decimal comma have
 * no exact numeric form. Locked samples get a literal value and an empty handler.
 */
import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { AmountPad } from '../kit/pad/AmountPad';
import { padKeyApplier } from '../kit/pad/applyPadKey';
import { KeypadGrid } from '../kit/pad/KeypadGrid';
import { Numpad } from '../kit/pad/Numpad';
import { PadAmountTile } from '../kit/pad/PadAmountTile';
import { PadChips } from '../kit/pad/PadChips';
import { PhonePadField } from '../kit/pad/PhonePadField';
import { PhonePadInput } from '../kit/pad/PhonePadInput';
import { padReadout } from '../kit/pad/padReadout';
import { StockPadSheet } from '../kit/pad/StockPadSheet';
import { TwoFieldPad } from '../kit/pad/TwoFieldPad';
import { useAmountPadText } from '../kit/pad/useAmountPadText';
import { Btn } from '../kit/phone/Btn';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { GalleryPage } from './pages';

function Column({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={{ width: 340, gap: 16 }}>
      <Text style={{ fontSize: 15, fontWeight: '700' }}>{title}</Text>
      {children}
    </View>
  );
}

/**
 * Three columns of 340 with two gaps of 32 need 1084 across; in a narrower window the last ones
 * wrap to the next row.
 */
const Columns = ({ children }: { children: ReactNode }) => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 32 }}>{children}</View>
);

function PinPad() {
  // Holds at most four digits: with '1234' entered, a 5 makes '12345' and the slice cuts it back
  // to '1234'. Backspace on an empty PIN leaves it empty. The title shows one dot per digit, not
  // the digits.
  const [pin, setPin] = useState('');
  return (
    <Column title={`PIN ${'•'.repeat(pin.length)}`}>
      <Numpad
        keyHeight={76}
        leftKey={{ k: 'clear' }}
        onDigit={(digit) => setPin((pin + digit).slice(0, 4))}
        onBackspace={() => setPin(pin.slice(0, -1))}
        onClear={() => setPin('')}
      />
    </Column>
  );
}

/**
 * Made outside the component so the hook in Amount receives the same function on every render.
 */
const applyMoney = padKeyApplier('money');

function Amount() {
  // Plain digits without separators. The title formats the hook's `text`, not this value, so it
  // follows what is being typed.
  const [value, setValue] = useState('300000');
  const { text, onKey } = useAmountPadText(value, setValue, true, applyMoney);
  return (
    <Column title={padReadout(text, 'money')}>
      <AmountPad onKey={onKey} restore={() => setValue(value)} />
    </Column>
  );
}

function Weight() {
  const theme = useThemeOnly();
  // Empty means nothing typed yet; the title then falls back to '0 kg' while the state stays
  // empty, so the first digit does not land behind a zero.
  const [text, setText] = useState('');
  const tokens = {
    keyBg: theme.surface,
    keyPressedBg: theme.hoverBg,
    keyBorder: theme.chipBorder,
    digit: theme.text,
  };
  return (
    <Column title={`${text || '0'} kg`}>
      <KeypadGrid
        decimal
        tokens={tokens}
        onDigit={(digit) => setText(text + digit)}
        onBackspace={() => setText(text.slice(0, -1))}
      />
    </Column>
  );
}

function Discount() {
  // The chosen field and both texts are separate states, so switching between money and percent
  // changes neither text.
  const [target, setTarget] = useState<'money' | 'percent'>('money');
  const [money, setMoney] = useState('12.500');
  const [percent, setPercent] = useState('10');
  return (
    <Column title="TwoFieldPad">
      <TwoFieldPad
        target={target}
        onTarget={setTarget}
        moneyLabel="Potongan"
        percentLabel="Persen"
        moneyText={money}
        percentText={percent}
        onMoneyText={setMoney}
        onPercentText={setPercent}
      />
    </Column>
  );
}

function Tiles() {
  // The first tile's live line subtracts 14.000 from the text it is given: '32000' becomes 18000
  // before padReadout formats it. Empty text counts as 0 and gives -14000, and text with a decimal
  // comma would give NaN, so the sum suits whole amounts only.
  const [price, setPrice] = useState('32000');
  const [change, setChange] = useState('-2500');
  const [weight, setWeight] = useState('');
  const [service, setService] = useState('7,5');
  const [opens, setOpens] = useState('800');
  return (
    <Column title="PadAmountTile">
      <PadAmountTile
        title="Harga jual"
        subtitle="Es Kopi Susu Aren"
        value={price}
        onChange={setPrice}
        clearLabel="Kosongkan"
        liveLine={(text) => `Untung ${padReadout(String(Number(text) - 14_000), 'money')} per gelas`}
      />
      <PadAmountTile title="Selisih harga" signed value={change} onChange={setChange} />
      <PadAmountTile title="Berat" mode="decimal" unit="kg" value={weight} onChange={setWeight} />
      <PadAmountTile
        title="Biaya layanan"
        mode="percent"
        decimals={2}
        value={service}
        onChange={setService}
      />
      <PadAmountTile title="Jam buka" mode="time" value={opens} onChange={setOpens} />
      <PadAmountTile title="Terkunci" disabled value="5000" onChange={() => {}} />
    </Column>
  );
}

function PhoneFields() {
  const [price, setPrice] = useState('32000');
  const [cost, setCost] = useState('');
  const [tax, setTax] = useState('10');
  const [phone, setPhone] = useState('081234567890');
  // Both closing and submitting the stock sheet just set this to false; the counted texts are not
  // copied back here. The sheet starts with packs at '24' and no weight, and canSubmit refuses
  // until weight has text. '0' passes, since a non-empty string is truthy, so an empty shelf can
  // still be saved.
  const [counting, setCounting] = useState(false);
  return (
    <Column title="PhonePadInput, PhonePadField, StockPadSheet">
      <PhonePadInput big title="Harga" mode="money" prefix="Rp" value={price} onChange={setPrice} />
      <PhonePadInput title="Modal" mode="money" prefix="Rp" placeholder="0" value={cost} onChange={setCost} />
      <PhonePadInput
        title="Pajak hiburan"
        mode="percent"
        opts={{ decimals: 2 }}
        suffix="%"
        value={tax}
        onChange={setTax}
      />
      <PhonePadInput editable={false} title="Terkunci" mode="count" value="12" onChange={() => {}} />
      <PhonePadField variant="phone" allowPlus title="Nomor HP" value={phone} onChange={setPhone} />
      <Btn label="Hitung stok" variant="tonal" onPress={() => setCounting(true)} />
      <StockPadSheet
        open={counting}
        onClose={() => setCounting(false)}
        title="Biji kopi Gayo"
        subtitle="Gudang belakang"
        fields={[
          { key: 'packs', label: 'Bungkus', mode: 'count', unit: 'bks' },
          { key: 'weight', label: 'Berat', mode: 'decimal', unit: 'kg', note: 'Tercatat 12,5 kg' },
        ]}
        initial={{ packs: '24' }}
        chips={({ weight }, setText) => (
          <PadChips
            items={[
              {
                key: 'book',
                label: 'Sesuai catatan',
                on: weight === '12,5',
                // Must write exactly the string that `on` compares with. '12,50' is the same
                // weight but would leave the chip unlit.
                onPress: () => setText('weight', '12,5'),
              },
              { key: 'none', label: 'Habis', on: weight === '0', onPress: () => setText('weight', '0') },
            ]}
          />
        )}
        primaryLabel="Simpan hitungan"
        canSubmit={({ weight }) => Boolean(weight)}
        onSubmit={() => setCounting(false)}
      />
    </Column>
  );
}

export const pages: GalleryPage[] = [
  { title: 'PIN pad', render: () => <PinPad /> },
  { title: 'Numbers on the phone', render: () => <PhoneFields /> },
  { title: 'Number tiles', render: () => <Tiles /> },
  {
    title: 'Keypads',
    render: () => (
      <Columns>
        <Amount />
        <Weight />
        <Discount />
      </Columns>
    ),
  },
];
