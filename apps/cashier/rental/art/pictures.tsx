import type { ReactNode } from 'react';
import { Circle, G, Path, Rect } from 'react-native-svg';
import type { RentalArtKey } from './artKeys';

/** The colour that each picture stands on. */
export const GROUNDS: Record<RentalArtKey, string> = {
  billiard: '#1F7A5C',
  karaoke: '#7C3AED',
  console: '#2563EB',
  mahjong: '#B45309',
  snooker: '#14532D',
  mahjong_vip: '#7C2D12',
  console_duo: '#1D4ED8',
  futsal: '#16A34A',
  meeting: '#0F766E',
  boardgame: '#BE185D',
  other: '#475569',
};

/** What is to be seen, in a square of 44. */
export const PICTURES: Record<RentalArtKey, ReactNode> = {
  billiard: (
    <>
      <Circle cx={22} cy={22} r={12} fill="#111827" />
      <Circle cx={22} cy={20} r={6} fill="#fff" />
      <Path
        d="M22 16.4a1.7 1.7 0 1 1 0 3.4 1.7 1.7 0 0 1 0-3.4Zm0 3.4a2 2 0 1 1 0 4 2 2 0 0 1 0-4Z"
        fill="none"
        stroke="#111827"
        strokeWidth={1.3}
      />
      <Path
        d="M14 15.5a11 11 0 0 1 5-4"
        stroke="#fff"
        strokeOpacity={0.55}
        strokeWidth={1.8}
        strokeLinecap="round"
        fill="none"
      />
    </>
  ),
  karaoke: (
    <>
      <G transform="rotate(40 22 22)">
        <Rect x={17} y={8} width={10} height={12} rx={5} fill="#EDE9FE" />
        <Path d="M17 13.5h10M17 16.5h10" stroke="#A78BFA" strokeWidth={1.2} />
        <Rect x={16} y={19} width={12} height={3} rx={1.5} fill="#111827" />
        <Path d="M18.5 22h7l-1.4 13a1.2 1.2 0 0 1-1.2 1h-1.8a1.2 1.2 0 0 1-1.2-1Z" fill="#312E81" />
      </G>
    </>
  ),
  console: (
    <>
      <Path
        d="M15 15h14c4 0 6 4 7 9.5 .6 3.6 -.6 6-2.9 6-2.6 0-3.4-4-5.6-4h-11c-2.2 0-3 4-5.6 4-2.3 0-3.5-2.4-2.9-6C9 19 11 15 15 15Z"
        fill="#F8FAFC"
      />
      <Path d="M16 18.5v5M13.5 21h5" stroke="#1E293B" strokeWidth={1.9} strokeLinecap="round" />
      <Circle cx={27} cy={22.5} r={1.5} fill="#DC2626" />
      <Circle cx={30} cy={19.5} r={1.5} fill="#16A34A" />
    </>
  ),
  mahjong: (
    <>
      <Rect x={12} y={9} width={20} height={27} rx={4} fill="#15803D" />
      <Rect x={12} y={9} width={20} height={23} rx={4} fill="#FFFBEB" />
      <Circle cx={22} cy={15.5} r={3} fill="none" stroke="#DC2626" strokeWidth={2} />
      <Circle cx={22} cy={25} r={3} fill="none" stroke="#15803D" strokeWidth={2} />
    </>
  ),
  snooker: (
    <>
      <Circle cx={22} cy={13.5} r={5} fill="#DC2626" />
      <Circle cx={16.5} cy={23} r={5} fill="#DC2626" />
      <Circle cx={27.5} cy={23} r={5} fill="#DC2626" />
      <Circle cx={22} cy={32.5} r={5} fill="#F8FAFC" />
    </>
  ),
  mahjong_vip: (
    <>
      <Rect x={9} y={14} width={17} height={23} rx={4} fill="#15803D" />
      <Rect x={9} y={14} width={17} height={20} rx={4} fill="#FFFBEB" />
      <Circle cx={17.5} cy={24} r={4} fill="none" stroke="#DC2626" strokeWidth={2.4} />
      <Path d="m31 7 1.9 4 4.4 .5-3.3 3 .9 4.300L31 16.600l-3.9 2.2 .9-4.3-3.3-3 4.4-.5Z" fill="#FBBF24" />
    </>
  ),
  console_duo: (
    <>
      <Rect x={7} y={9} width={22} height={13} rx={6.5} fill="#F8FAFC" />
      <Path d="M13 13v5M10.5 15.500h5" stroke="#1E293B" strokeWidth={1.8} strokeLinecap="round" />
      <Circle cx={23.5} cy={15.5} r={1.8} fill="#DC2626" />
      <Rect x={15} y={23} width={22} height={13} rx={6.5} fill="#FDE68A" />
      <Path d="M21 27v5M18.5 29.500h5" stroke="#1E293B" strokeWidth={1.8} strokeLinecap="round" />
      <Circle cx={31.5} cy={29.5} r={1.8} fill="#16A34A" />
    </>
  ),
  futsal: (
    <>
      <Circle cx={22} cy={22} r={12} fill="#F8FAFC" />
      <Path d="m22 16.5 5.2 3.8-2 6.100h-6.400l-2-6.100Z" fill="#1E293B" />
      <Path
        d="M22 16.500V10M27.2 20.300l6-2M25.2 26.400l3.7 5.200M18.8 26.400l-3.7 5.200M16.8 20.300l-6-2"
        stroke="#1E293B"
        strokeWidth={1.6}
      />
    </>
  ),
  meeting: (
    <>
      <Rect x={12} y={18} width={20} height={9} rx={4.5} fill="#FDE68A" />
      <Circle cx={15.5} cy={12.5} r={3} fill="#F8FAFC" />
      <Circle cx={28.5} cy={12.5} r={3} fill="#F8FAFC" />
      <Circle cx={15.5} cy={32.5} r={3} fill="#F8FAFC" />
      <Circle cx={28.5} cy={32.5} r={3} fill="#F8FAFC" />
    </>
  ),
  boardgame: (
    <>
      <Rect x={10} y={12} width={16} height={16} rx={4} fill="#F8FAFC" transform="rotate(-10 18 20)" />
      <Circle cx={14.5} cy={17.2} r={1.7} fill="#1E293B" />
      <Circle cx={18} cy={20} r={1.7} fill="#1E293B" />
      <Circle cx={21.5} cy={22.8} r={1.7} fill="#1E293B" />
      <Path
        d="M30 18.500a3.6 3.6 0 0 1 2.2 6.400l2.8 9.600h-10l2.8-9.600A3.6 3.6 0 0 1 30 18.500Z"
        fill="#FBBF24"
      />
    </>
  ),
  other: (
    <>
      <Circle cx={22} cy={22} r={11} fill="#F8FAFC" />
      <Path d="M22 15.5V22l4.5 2.8" stroke="#1E293B" strokeWidth={2.2} strokeLinecap="round" fill="none" />
    </>
  ),
};
