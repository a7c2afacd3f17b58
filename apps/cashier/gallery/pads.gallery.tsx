import { useState } from 'react';
import { View } from 'react-native';
import { Numpad } from '../kit/pad/Numpad';
import { Text } from '../kit/text/Text';
import type { GalleryPage } from './pages';

function PinPad() {
  const [pin, setPin] = useState('');
  return (
    <View style={{ width: 340, gap: 24 }}>
      <Text style={{ fontSize: 22, fontWeight: '700', textAlign: 'center' }}>{pin || 'PIN'}</Text>
      <Numpad
        keyHeight={76}
        leftKey={{ k: 'clear' }}
        onDigit={(digit) => setPin((pin + digit).slice(0, 4))}
        onBackspace={() => setPin(pin.slice(0, -1))}
        onClear={() => setPin('')}
      />
    </View>
  );
}

export const pages: GalleryPage[] = [{ title: 'PIN pad', render: () => <PinPad /> }];
