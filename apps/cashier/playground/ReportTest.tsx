/*
 * Sends a test message or a test error through the app's own error reporter and shows the ID that
 * comes back, to be looked for where reports arrive. Both buttons go through send, which first
 * asks whether reporting is active and puts any failure into words on the screen.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { GhostButton } from '../kit/controls/GhostButton';
import { Note } from '../kit/settings/Note';
import { Text } from '../kit/text/Text';
import { errorReporter } from '../shell/boot/errorReporter';

const SEND_MESSAGE = 'Kirim pesan uji';
const SEND_ERROR = 'Kirim error uji';

/** Sends one report that can be looked for: without it, silence could mean that all is well or that nothing arrives. */
export function ReportTest() {
  // Read anew at each drawing, so the note and the check in send go by the same answer.
  const { active, reason } = errorReporter.diagnosticsStatus();
  const status = `${active ? 'Pelaporan AKTIF' : 'Pelaporan MATI'} · ${reason}`;
  const [id, setId] = useState<string | null>(null);
  const [said, setSaid] = useState('');
  const send = (report: (text: string) => string) => {
    // The former ID goes first: after a failed attempt it would pass for the ID of this one.
    setId(null);
    if (!active) return setSaid(`Tidak terkirim — ${reason}.`);
    try {
      // The time sets one test apart from the next. If report throws, setId isn't reached and no
      // ID is shown beside the failure.
      setId(report(`Meradin diagnostics self-test (${new Date().toISOString()})`));
      setSaid('Terkirim. Cari ID ini di tempat laporan galat: kalau muncul, pelaporan berfungsi.');
    } catch (error) {
      setSaid(`Gagal: ${error instanceof Error ? error.message : String(error)}`);
    }
  };
  return (
    <View style={styles.test}>
      <Note tone={active ? 'success' : 'danger'}>{status}</Note>
      <Text>Kirim satu laporan uji, lalu cari ID-nya di tempat laporan galat.</Text>
      <View style={styles.buttons}>
        <GhostButton onPress={() => send((text) => errorReporter.reportMessage(text, { level: 'info' }))}>
          {SEND_MESSAGE}
        </GhostButton>
        <GhostButton onPress={() => send((text) => errorReporter.reportException(new Error(text)))}>
          {SEND_ERROR}
        </GhostButton>
      </View>
      {id && (
        <Text selectable style={styles.id}>
          {id}
        </Text>
      )}
      {said !== '' && <Text accessibilityRole="alert">{said}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  test: { gap: 12 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  id: { fontSize: 15, fontWeight: '700' },
});
