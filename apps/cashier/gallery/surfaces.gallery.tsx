/*
 * Shows the kit's overlays and toasts on four gallery pages, filled with sample texts. The three
 * overlay demos keep the name of what is open in local state; buttons write that name and close
 * callbacks set it back to null, so overlays named in one state can't be open together. The toast
 * demo holds no such state and calls show straight from its presses. Each demo goes through page,
 * which puts a ToastProvider above it, so useToast is called below a provider. Nothing entered or
 * confirmed here is saved anywhere.
 */
import { type ReactNode, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { I } from '../kit/icons/I';
import { KeyboardScrollView } from '../kit/keyboard/KeyboardScrollView';
import { useFieldChain } from '../kit/keyboard/useFieldChain';
import { AppModal } from '../kit/modal/AppModal';
import { ButtonSheet } from '../kit/modal/ButtonSheet';
import { ModalCloseButton } from '../kit/modal/ModalCloseButton';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Press } from '../kit/Press';
import { DrawerShell } from '../kit/sheet/DrawerShell';
import { FitPopover } from '../kit/sheet/FitPopover';
import { Sheet } from '../kit/sheet/Sheet';
import { SubText, Text } from '../kit/text/Text';
import { TextInput } from '../kit/text/TextInput';
import { useThemeOnly } from '../kit/theme/useTheme';
import { ToastProvider } from '../kit/toast/ToastProvider';
import { useToast } from '../kit/toast/useToast';
import type { GalleryPage } from './pages';

/**
 * The labels also serve as React keys and as accessible names, so each must differ from the
 * others. Their number sets the length of the field chain.
 */
const FIELDS = ['Nomor telepon', 'Nama', 'Email', 'Alamat', 'Kota', 'Catatan'];

/**
 * A main button gets the brand colours and flexGrow 1, so in a row it takes the space that is left
 * over. Without main it stays as wide as its label plus 20 of padding on either side.
 */
function Button({ label, onPress, main }: { label: string; onPress?: () => void; main?: boolean }) {
  const theme = useThemeOnly();
  return (
    <Press
      onPress={onPress}
      style={{
        height: 52,
        borderRadius: 14,
        paddingHorizontal: 20,
        justifyContent: 'center',
        alignItems: 'center',
        flexGrow: main ? 1 : 0,
        backgroundColor: main ? theme.brand : theme.chip,
      }}
    >
      <Text style={{ fontSize: 15, fontWeight: '700', color: main ? theme.onBrand : theme.text }}>
        {label}
      </Text>
    </Press>
  );
}

function Fields() {
  const theme = useThemeOnly();
  // The chain is told how many fields there are, here six, and then gives out props by index, 0 to
  // 5. A label added to FIELDS therefore joins the chain without any other change.
  const chain = useFieldChain(FIELDS.length);
  // The chain's props are spread first, so the label and style set after them win wherever both
  // name the same prop. This component holds no values: pressing Simpan in either form only closes
  // it.
  return FIELDS.map((label, index) => (
    <View key={label} style={{ gap: 8, paddingBottom: 16 }}>
      <Text style={{ fontWeight: '600' }}>{label}</Text>
      <TextInput
        {...chain.input(index)}
        aria-label={label}
        style={{
          height: 48,
          borderRadius: 14,
          paddingHorizontal: 16,
          backgroundColor: theme.chip,
          fontSize: 15,
        }}
      />
    </View>
  ));
}

const Row = ({ children }: { children: ReactNode }) => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 12 }}>{children}</View>
);

function ModalSheets() {
  // One value serves three sheets: with 'form' only the form's comparison is true, and null makes
  // all three false. The saving sheet is handed neither onClose nor a footer, so close can't be
  // reached through its props.
  const [open, setOpen] = useState<'question' | 'form' | 'saving' | null>(null);
  // Kept apart from open because the question is asked while the form is still there: Batal in the
  // form sets asking and leaves open at 'form'. Were it a fourth value of open, asking would close
  // the form.
  const [asking, setAsking] = useState(false);
  const close = () => setOpen(null);
  return (
    <Row>
      <Button label="Question" onPress={() => setOpen('question')} />
      <Button label="Form" onPress={() => setOpen('form')} />
      <Button label="Saving" onPress={() => setOpen('saving')} />
      {/* Stands before the form, which opens it. */}
      <ButtonSheet
        open={asking}
        onClose={() => setAsking(false)}
        title="Buang isian?"
        width={360}
        label="Buang"
        onPress={() => setAsking(false)}
      >
        <SubText>Yang sudah diketik akan hilang.</SubText>
      </ButtonSheet>
      <ButtonSheet
        open={open === 'question'}
        onClose={close}
        title="Hapus Es Kopi Susu Aren dari pesanan?"
        subtitle="Dapur sudah menerima pesanan ini."
        icon={I.Trash}
        iconTone="rose"
        beside={<Button label="Batal" onPress={close} />}
        tone="danger"
        label="Hapus"
        onPress={close}
      >
        <SubText>Rani Puspita tercatat sebagai yang menghapus.</SubText>
      </ButtonSheet>
      <ModalSheet
        open={open === 'form'}
        onClose={close}
        width={520}
        title="Member baru"
        subtitle="Nomor telepon saja sudah cukup."
        icon={I.UserPlus}
        footer={
          <>
            <Button label="Batal" onPress={() => setAsking(true)} />
            <Button label="Simpan" main onPress={close} />
          </>
        }
      >
        <Fields />
      </ModalSheet>
      <ModalSheet open={open === 'saving'} title="Menyimpan pembayaran" icon={I.Cash}>
        <SubText>Tunggu sebentar.</SubText>
      </ModalSheet>
    </Row>
  );
}

function PhoneSheets() {
  const theme = useThemeOnly();
  // Both sheets are always rendered and told through their open prop whether to show, so the state
  // has to name one of them or be null.
  const [open, setOpen] = useState<'choice' | 'form' | null>(null);
  const close = () => setOpen(null);
  // Called as a plain function, not used as a component. A component defined in here would be a
  // new type on each render, and React would then remount the title and the close button every
  // time.
  const header = (title: string) => (
    <View
      style={{ height: 56, flexDirection: 'row', alignItems: 'center', paddingLeft: 16, paddingRight: 4 }}
    >
      <Text role="heading" style={{ flex: 1, fontSize: 18, fontWeight: '700' }}>
        {title}
      </Text>
      <ModalCloseButton accessibilityLabel="Tutup" onPress={close} />
    </View>
  );
  // The choice sheet needs no scrolling part: a header of 56, three rows of 56 and 16 below make
  // 240. In the form sheet only the fields lie in the scroll view, so the header and Simpan stay
  // in place while the fields move.
  return (
    <Row>
      <Button label="Choice" onPress={() => setOpen('choice')} />
      <Button label="Form" onPress={() => setOpen('form')} />
      <Sheet open={open === 'choice'} onClose={close} label="Pilih outlet" maxHeightPct={0.7}>
        {header('Pilih outlet')}
        <View style={{ paddingHorizontal: 16, paddingBottom: 16 }}>
          {['Tebet', 'Kemang', 'Bandung'].map((name) => (
            <Press key={name} onPress={close} style={{ height: 56, justifyContent: 'center' }}>
              <Text style={{ fontSize: 15, fontWeight: '600' }}>{name}</Text>
            </Press>
          ))}
        </View>
      </Sheet>
      <Sheet open={open === 'form'} onClose={close} label="Member baru" maxHeightPct={0.6}>
        {header('Member baru')}
        <KeyboardScrollView contentContainerStyle={{ paddingHorizontal: 16 }}>
          <Fields />
        </KeyboardScrollView>
        <View style={{ padding: 16, borderTopWidth: 1, borderColor: theme.surfaceBorder }}>
          <Button label="Simpan" main onPress={close} />
        </View>
      </Sheet>
    </Row>
  );
}

function DrawerAndPopover() {
  const theme = useThemeOnly();
  // The two overlays use this differently. AppModal stays rendered and is told by visible, while
  // FitPopover has no such prop here and is mounted only for 'popover', so whatever state it holds
  // starts afresh at each opening.
  const [open, setOpen] = useState<'drawer' | 'popover' | null>(null);
  // The drawer gets this twice, as the modal's onRequestClose and as the shell's onDismiss, so
  // both ways out end in the same null.
  const close = () => setOpen(null);
  return (
    <View style={{ flex: 1 }}>
      <Row>
        <Button label="Drawer" onPress={() => setOpen('drawer')} />
        <Button label="Popover" onPress={() => setOpen('popover')} />
      </Row>
      <AppModal visible={open === 'drawer'} onRequestClose={close} label="Riwayat">
        <DrawerShell onDismiss={close}>
          <ScrollView contentContainerStyle={{ padding: 24 }}>
            <Text style={{ fontSize: 18, fontWeight: '700' }}>Riwayat</Text>
          </ScrollView>
        </DrawerShell>
      </AppModal>
      {open === 'popover' ? (
        <FitPopover
          anchor={{ top: 60, left: 0 }}
          width={280}
          onClose={close}
          closeLabel="Tutup"
          testID="popover"
          cardStyle={{
            backgroundColor: theme.modalSurface,
            borderRadius: 18,
            padding: 16,
            boxShadow: theme.sheetShadow,
          }}
          gap={12}
          header={<Text style={{ fontWeight: '700' }}>Urutkan</Text>}
        >
          {Array.from({ length: 30 }, (_, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the rows never change
            <Text key={index}>Baris {index + 1}</Text>
          ))}
        </FitPopover>
      ) : null}
    </View>
  );
}

function Toasts() {
  const { show } = useToast();
  // Pressing Urungkan only shows a second toast; there is no order behind it from which a drink
  // was taken. The Undo button passes this along with a countdown of 8 seconds.
  const undo = { label: 'Urungkan', onPress: () => show('Cappuccino kembali') };
  return (
    <Row>
      <Button label="Info" onPress={() => show('Pesanan Meja 5 disimpan')} />
      <Button label="Success" onPress={() => show('Struk terkirim', { tone: 'success' })} />
      <Button label="Warning" onPress={() => show('Stok susu oat tinggal 3', { tone: 'warn' })} />
      <Button label="Undo" onPress={() => show('Cappuccino dihapus', { action: undo, countdownSec: 8 })} />
      <Button label="QR order" onPress={() => show('Pesanan baru dari Meja 12', { icon: 'qr' })} />
      <Button
        label="Failure"
        onPress={() =>
          show('Pembayaran belum tersimpan. Periksa sambungan, lalu coba lagi.', { tone: 'danger' })
        }
      />
    </Row>
  );
}

/**
 * The content is an element made once, when the module loads, and each render hands out that same
 * element. Its component runs and gets its state only when React mounts it, so sharing the element
 * shares no state.
 */
const page = (title: string, content: ReactNode): GalleryPage => ({
  title,
  render: () => <ToastProvider>{content}</ToastProvider>,
});

export const pages = [
  page('Modal sheets', <ModalSheets />),
  page('Phone sheets', <PhoneSheets />),
  page('Drawer and popover', <DrawerAndPopover />),
  page('Toasts', <Toasts />),
];
