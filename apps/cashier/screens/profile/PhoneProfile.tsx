import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '../../kit/icons/Icon';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { usePhoneTheme } from '../../kit/theme/phoneTheme';
import { ProfileHead } from '../../session/account/ProfileHead';
import { ProfileMenuList } from '../../session/account/ProfileMenuList';
import { useProfile } from './useProfile';

/** Who works on this phone. A tap opens what the tablet has in its profile menu. */
export function PhoneProfile() {
  const pt = usePhoneTheme();
  const { person, actions, sheets } = useProfile();
  const [open, setOpen] = useState(false);
  const close = () => setOpen(false);
  return (
    <View style={[styles.card, { backgroundColor: pt.surface, boxShadow: pt.liftShadow }]}>
      <Press label={`${person.name}, ${person.role}`} onPress={() => setOpen(true)} style={styles.person}>
        {/* The outlet stands in the header. */}
        <ProfileHead {...person} place="" />
        <Icon name="chevR" size={18} color={pt.ink40} />
      </Press>
      <ModalSheet open={open} onClose={close} title={person.name} subtitle={person.role} padBody={false}>
        {/* Shift and printer have rows of their own below this one. */}
        <ProfileMenuList
          actions={{
            ...actions,
            onOpenTill: undefined,
            onCloseShift: undefined,
            onOpenPrinterSettings: undefined,
          }}
          onClose={close}
        />
      </ModalSheet>
      {sheets}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: 18 },
  person: { flexDirection: 'row', alignItems: 'center', gap: 8, padding: 14 },
});
