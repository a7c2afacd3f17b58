/*
 * Gathers the settings and form controls into three pages: a settings panel, a grid of desktop
 * fields and a phone form. Values live in local state and nothing is stored, so leaving a page
 * resets them. Saving is imitated by a timed promise given to the shared save tracker, which is
 * separate from the switch's own state. Variants that need no interaction, such as locked, busy or
 * offline ones, get fixed props and an empty handler.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { GhostButton } from '../kit/controls/GhostButton';
import { PCard } from '../kit/form/PCard';
import { PField } from '../kit/form/PField';
import { PInput } from '../kit/form/PInput';
import { PToggle } from '../kit/form/PToggle';
import { TextAreaField } from '../kit/form/TextAreaField';
import { TextField } from '../kit/form/TextField';
import { I } from '../kit/icons/I';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { AutoSavedPill } from '../kit/settings/AutoSavedPill';
import { ChoiceCard } from '../kit/settings/ChoiceCard';
import { DraftSaveBar } from '../kit/settings/DraftSaveBar';
import { Field, FieldGrid } from '../kit/settings/Field';
import { LoadError } from '../kit/settings/LoadError';
import { Note } from '../kit/settings/Note';
import { NarrowSettingsProvider } from '../kit/settings/narrowSettings';
import { PadField } from '../kit/settings/PadField';
import { Pill } from '../kit/settings/Pill';
import { SaveStatusChip } from '../kit/settings/SaveStatusChip';
import { SectionLabel } from '../kit/settings/SectionLabel';
import { Segmented } from '../kit/settings/Segmented';
import { SettingsCard } from '../kit/settings/SettingsCard';
import { SettingsRow } from '../kit/settings/SettingsRow';
import { SkeletonRows } from '../kit/settings/SkeletonRows';
import { StatusLabel } from '../kit/settings/StatusLabel';
import { trackSave } from '../kit/settings/saveStatus';
import { ToggleRow } from '../kit/settings/ToggleRow';
import { ToggleSwitch } from '../kit/settings/ToggleSwitch';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { GalleryPage } from './pages';

const WORDS = {
  printer: 'Printer dapur',
  ready: 'Siap',
  test: 'Uji cetak',
  rounding: 'Pembulatan berlaku untuk pembayaran tunai saja.',
  attention: 'Struk terakhir belum tercetak.',
  new: 'Baru',
  beta: 'Uji coba',
};
/**
 * One text per save state for the status chip; the saved text also serves as a heading further
 * down the panel.
 */
const LABELS = {
  saving: 'Menyimpan',
  saved: 'Tersimpan',
  queued: 'Menunggu sambungan',
  failed: 'Belum tersimpan',
};
/**
 * The label doubles as the id, so the selected size is the string '80 mm' and has to match an
 * entry letter for letter, space included.
 */
const SIZES = ['58 mm', '80 mm'].map((label) => ({ id: label, label }));
/**
 * Ids are positions counted from zero, so the starting day 2 selects 'Rabu'. Reordering the list
 * changes what a stored number means.
 */
const DAYS = ['Senin', 'Selasa', 'Rabu', 'Kamis', 'Jumat', 'Sabtu'].map((label, id) => ({ id, label }));

/**
 * Resolves after 800 ms and does not reject, which leaves time to see a save in progress but
 * cannot lead to the failed label.
 */
const wait = () => new Promise<void>((done) => setTimeout(done, 800));
const nothing = () => {};

function Panel() {
  const theme = useThemeOnly();
  const [on, setOn] = useState(true);
  const [size, setSize] = useState('80 mm');
  const [day, setDay] = useState(2);
  // Position of the selected rounding card, 0 for up and 1 for nearest. Comparing both cards with
  // one number keeps them from being selected together. The amounts on the cards are fixed text;
  // choosing one calculates nothing.
  const [rounding, setRounding] = useState(0);
  // Flips the switch first and then starts the imitated save, so the control responds at once
  // instead of after 800 ms. `void` marks the result as deliberately not awaited. The small switch
  // lower down shares `on` but calls setOn directly, so it moves this row too without starting a
  // save.
  const change = (next: boolean) => {
    setOn(next);
    void trackSave(wait());
  };
  const ready = <StatusLabel label={WORDS.ready} dot={theme.tonesGreen.border} color={theme.tonesGreen.fg} />;
  // The negative margin pulls the background 16 out over the page's own margin, and the equal
  // padding puts the content back where it was. Change both numbers together.
  return (
    <View style={{ backgroundColor: theme.frameBg, margin: -16, padding: 16, flexGrow: 1 }}>
      <SectionLabel first caption="Berlaku untuk perangkat ini." right={<SaveStatusChip labels={LABELS} />}>
        {WORDS.printer}
      </SectionLabel>
      <SettingsCard title="Epson TM-T82" desc="192.168.1.40" icon={I.Print} right={ready}>
        <ToggleRow
          icon={I.Receipt}
          label="Cetak struk otomatis"
          desc="Begitu pembayaran diterima"
          value={on}
          onChange={change}
          controlEnd
        />
        <ToggleRow
          label="Buka laci uang"
          badge={<Pill tone="gold">{WORDS.beta}</Pill>}
          value
          onChange={nothing}
          disabled
          controlEnd
        />
        <SettingsRow icon={I.Scale} label="Lebar kertas" desc="Lihat di bungkus gulungan">
          <Segmented options={SIZES} value={size} onChange={setSize} />
        </SettingsRow>
        <SettingsRow label="Hari tutup buku" desc="Belum diatur" descTone="gold">
          <Segmented options={DAYS} value={day} onChange={setDay} />
        </SettingsRow>
        <SettingsRow icon={I.History} label="Cetak terakhir" last onPress={nothing}>
          <I.Chevron color={theme.textMuted} />
        </SettingsRow>
      </SettingsCard>
      <SectionLabel>{LABELS.saved}</SectionLabel>
      <SettingsCard>
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingVertical: 16 }}>
          <ChoiceCard
            title="Ke atas"
            desc="Rp 1.201 jadi Rp 1.300"
            selected={rounding === 0}
            onPress={() => setRounding(0)}
          />
          <ChoiceCard
            title="Terdekat"
            desc="Rp 1.201 jadi Rp 1.200"
            selected={rounding === 1}
            onPress={() => setRounding(1)}
          />
        </View>
        <Note>{WORDS.rounding}</Note>
        <Note tone="gold">{WORDS.attention}</Note>
        <View
          style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12, paddingBottom: 16 }}
        >
          <AutoSavedPill label="Tersimpan otomatis" />
          <Pill dot tone="success">
            {WORDS.ready}
          </Pill>
          <Pill icon={I.Sparkle} tone="brand" size="md">
            {WORDS.new}
          </Pill>
          <ToggleSwitch value={on} onChange={setOn} size="sm" accessibilityLabel="Suara" />
          <GhostButton>{WORDS.test}</GhostButton>
        </View>
      </SettingsCard>
    </View>
  );
}

/**
 * The hook runs on every render, before the choice, which keeps the hook order stable. The two
 * branches have different root elements, so moving between phone and wide layout mounts a new
 * Panel and its choices return to their starting values.
 */
const SettingsPanel = () =>
  useIsPhone() ? (
    <NarrowSettingsProvider>
      <Panel />
    </NarrowSettingsProvider>
  ) : (
    <Panel />
  );

/**
 * The shop name and the footnote read the same `text`, so editing either changes both. The amount
 * starts filled and the opening time empty, to show a pad field in each condition. The save bars
 * at the end differ by one prop from the first: idle with changes, then busy, offline, and without
 * changes.
 */
function Fields() {
  const [text, setText] = useState('Kopi Serambi');
  const [amount, setAmount] = useState('25000');
  const [opens, setOpens] = useState('');
  return (
    <View style={{ maxWidth: 720 }}>
      <FieldGrid>
        <Field label="Nama toko" hint="Tercetak di atas struk">
          <TextField value={text} onChangeText={setText} purpose="shopName" />
        </Field>
        <Field label="Cari">
          <TextField
            value=""
            onChangeText={setText}
            purpose="search"
            placeholder="Cari menu"
            prefixIcon={I.Search}
            autoFocus
          />
        </Field>
        <Field label="Biaya layanan">
          <TextField value="5" onChangeText={setText} suffix="%" mono size="lg" />
        </Field>
        <Field label="Kode outlet">
          <TextField value="TBT-01" prefix="#" />
        </Field>
        <Field label="Modal awal">
          <PadField title="Modal awal" value={amount} onChange={setAmount} />
        </Field>
        <Field label="Buka pukul">
          <PadField title="Buka pukul" mode="time" value={opens} onChange={setOpens} />
        </Field>
        <Field label="Catatan kaki struk" flex>
          <TextAreaField value={text} onChangeText={setText} purpose="note" />
        </Field>
      </FieldGrid>
      <LoadError message="Printer belum bisa dimuat." onRetry={nothing} />
      <SkeletonRows rows={3} />
      <DraftSaveBar dirty busy={false} canSave onReset={nothing} onSave={nothing} />
      <DraftSaveBar dirty busy canSave onReset={nothing} onSave={nothing} />
      <DraftSaveBar dirty offline busy={false} canSave onReset={nothing} onSave={nothing} />
      <DraftSaveBar dirty={false} busy={false} canSave onReset={nothing} onSave={nothing} />
    </View>
  );
}

/**
 * The toggle reports a press without a value, so the form works out the next state by negating
 * `on`. Name and price can be edited; the code is locked, and the note keeps an empty value so its
 * placeholder stays visible. The background reaches over the page margin in the same way as in
 * Panel.
 */
function PhoneForm() {
  const { frameBg } = useThemeOnly();
  const [name, setName] = useState('Es Kopi Susu Aren');
  const [price, setPrice] = useState('28000');
  const [on, setOn] = useState(true);
  return (
    <View style={{ backgroundColor: frameBg, margin: -16, padding: 16, flexGrow: 1 }}>
      <PCard
        title="Menu"
        icon="tag"
        right={<PToggle on={on} onToggle={() => setOn(!on)} accessibilityLabel="Dijual" />}
      >
        <PField label="Nama" req hint="Seperti di papan menu">
          <PInput value={name} onChange={setName} accessibilityLabel="Nama" autoFocus />
        </PField>
        <PField label="Harga" req>
          <PInput
            value={price}
            onChange={setPrice}
            num
            prefix="Rp"
            suffix="/ gelas"
            accessibilityLabel="Harga"
          />
        </PField>
        <PField label="Kode">
          <PInput value="KSA-01" onChange={nothing} mono editable={false} accessibilityLabel="Kode" />
        </PField>
        <PField label="Catatan">
          <PInput
            value=""
            onChange={nothing}
            multiline
            placeholder="Untuk dapur"
            accessibilityLabel="Catatan"
          />
        </PField>
      </PCard>
    </View>
  );
}

export const pages: GalleryPage[] = [
  { title: 'Settings panel', render: () => <SettingsPanel /> },
  { title: 'Fields', render: () => <Fields /> },
  { title: 'Phone form', render: () => <PhoneForm /> },
];
