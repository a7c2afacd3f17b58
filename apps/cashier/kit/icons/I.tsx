import Armchair from 'lucide-react-native/icons/armchair';
import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import ArrowRight from 'lucide-react-native/icons/arrow-right';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import Ban from 'lucide-react-native/icons/ban';
import Banknote from 'lucide-react-native/icons/banknote';
import Bell from 'lucide-react-native/icons/bell';
import Bike from 'lucide-react-native/icons/bike';
import BookOpen from 'lucide-react-native/icons/book-open';
import BrickWall from 'lucide-react-native/icons/brick-wall';
import BrushCleaning from 'lucide-react-native/icons/brush-cleaning';
import Building2 from 'lucide-react-native/icons/building-2';
import CakeSlice from 'lucide-react-native/icons/cake-slice';
import Calculator from 'lucide-react-native/icons/calculator';
import Calendar from 'lucide-react-native/icons/calendar';
import Camera from 'lucide-react-native/icons/camera';
import ChartNoAxesColumn from 'lucide-react-native/icons/chart-no-axes-column';
import ChartNoAxesColumnIncreasing from 'lucide-react-native/icons/chart-no-axes-column-increasing';
import Check from 'lucide-react-native/icons/check';
import ChefHat from 'lucide-react-native/icons/chef-hat';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import CircleQuestionMark from 'lucide-react-native/icons/circle-question-mark';
import Clock from 'lucide-react-native/icons/clock';
import Cloud from 'lucide-react-native/icons/cloud';
import CloudCheck from 'lucide-react-native/icons/cloud-check';
import CloudOff from 'lucide-react-native/icons/cloud-off';
import Coffee from 'lucide-react-native/icons/coffee';
import Coins from 'lucide-react-native/icons/coins';
import Cookie from 'lucide-react-native/icons/cookie';
import Copy from 'lucide-react-native/icons/copy';
import CreditCard from 'lucide-react-native/icons/credit-card';
import Croissant from 'lucide-react-native/icons/croissant';
import Crown from 'lucide-react-native/icons/crown';
import CupSoda from 'lucide-react-native/icons/cup-soda';
import Delete from 'lucide-react-native/icons/delete';
import DoorOpen from 'lucide-react-native/icons/door-open';
import Ellipsis from 'lucide-react-native/icons/ellipsis';
import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import FingerprintPattern from 'lucide-react-native/icons/fingerprint-pattern';
import Flashlight from 'lucide-react-native/icons/flashlight';
import Funnel from 'lucide-react-native/icons/funnel';
import Gift from 'lucide-react-native/icons/gift';
import Globe from 'lucide-react-native/icons/globe';
import Grid2x2 from 'lucide-react-native/icons/grid-2x2';
import Grip from 'lucide-react-native/icons/grip';
import HandPlatter from 'lucide-react-native/icons/hand-platter';
import History from 'lucide-react-native/icons/history';
import IceCreamCone from 'lucide-react-native/icons/ice-cream-cone';
import Inbox from 'lucide-react-native/icons/inbox';
import Info from 'lucide-react-native/icons/info';
import Languages from 'lucide-react-native/icons/languages';
import Layers from 'lucide-react-native/icons/layers';
import LayoutDashboard from 'lucide-react-native/icons/layout-dashboard';
import LayoutGrid from 'lucide-react-native/icons/layout-grid';
import Link from 'lucide-react-native/icons/link';
import Lock from 'lucide-react-native/icons/lock';
import LockOpen from 'lucide-react-native/icons/lock-open';
import LogOut from 'lucide-react-native/icons/log-out';
import Mail from 'lucide-react-native/icons/mail';
import MapDrawing from 'lucide-react-native/icons/map';
import MapPin from 'lucide-react-native/icons/map-pin';
import MenuIcon from 'lucide-react-native/icons/menu';
import Merge from 'lucide-react-native/icons/merge';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Minus from 'lucide-react-native/icons/minus';
import Monitor from 'lucide-react-native/icons/monitor';
import Package from 'lucide-react-native/icons/package';
import Pause from 'lucide-react-native/icons/pause';
import Pencil from 'lucide-react-native/icons/pencil';
import Percent from 'lucide-react-native/icons/percent';
import Phone from 'lucide-react-native/icons/phone';
import Plus from 'lucide-react-native/icons/plus';
import Printer from 'lucide-react-native/icons/printer';
import QrCode from 'lucide-react-native/icons/qr-code';
import ReceiptText from 'lucide-react-native/icons/receipt-text';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import RotateCcw from 'lucide-react-native/icons/rotate-ccw';
import RotateCw from 'lucide-react-native/icons/rotate-cw';
import Rows2 from 'lucide-react-native/icons/rows-2';
import Scale from 'lucide-react-native/icons/scale';
import ScanBarcode from 'lucide-react-native/icons/scan-barcode';
import Scissors from 'lucide-react-native/icons/scissors';
import Search from 'lucide-react-native/icons/search';
import Send from 'lucide-react-native/icons/send';
import Settings from 'lucide-react-native/icons/settings';
import Shield from 'lucide-react-native/icons/shield';
import ShoppingBag from 'lucide-react-native/icons/shopping-bag';
import ShoppingCart from 'lucide-react-native/icons/shopping-cart';
import Sigma from 'lucide-react-native/icons/sigma';
import Smartphone from 'lucide-react-native/icons/smartphone';
import Soup from 'lucide-react-native/icons/soup';
import Sparkle from 'lucide-react-native/icons/sparkle';
import Sparkles from 'lucide-react-native/icons/sparkles';
import Split from 'lucide-react-native/icons/split';
import Sprout from 'lucide-react-native/icons/sprout';
import Square from 'lucide-react-native/icons/square';
import SquarePen from 'lucide-react-native/icons/square-pen';
import Store from 'lucide-react-native/icons/store';
import Tag from 'lucide-react-native/icons/tag';
import TicketCheck from 'lucide-react-native/icons/ticket-check';
import Trash2 from 'lucide-react-native/icons/trash-2';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import Truck from 'lucide-react-native/icons/truck';
import Type from 'lucide-react-native/icons/type';
import Upload from 'lucide-react-native/icons/upload';
import User from 'lucide-react-native/icons/user';
import UserPlus from 'lucide-react-native/icons/user-plus';
import Users from 'lucide-react-native/icons/users';
import Utensils from 'lucide-react-native/icons/utensils';
import Wallet from 'lucide-react-native/icons/wallet';
import Wifi from 'lucide-react-native/icons/wifi';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import Wrench from 'lucide-react-native/icons/wrench';
import X from 'lucide-react-native/icons/x';
import { type ComponentType, memo } from 'react';
import type { ViewStyle } from 'react-native';
import { useThemeOnly } from '../theme/useTheme';

export interface IconProps {
  size?: number;
  color?: string;
  strokeWidth?: number;
  fill?: string;
}
export type IconComponent = ComponentType<IconProps>;

/** A drawing in the theme's ink, which keeps its size in a tight row. Remembered, since drawings are slow. */
export const icon = (Drawing: ComponentType<IconProps & { style: ViewStyle }>): IconComponent =>
  memo((props: IconProps) => {
    const { text } = useThemeOnly();
    return (
      <Drawing
        size={props.size ?? 20}
        color={props.color ?? text}
        strokeWidth={props.strokeWidth ?? 1.8}
        fill={props.fill ?? 'none'}
        style={rigid}
      />
    );
  });

const rigid: ViewStyle = { flexShrink: 0 };

/** The icons of the application by our own names; screens may look one up by a name held in a table. */
export const I = {
  AlertTri: icon(TriangleAlert),
  Armchair: icon(Armchair),
  ArrowL: icon(ArrowLeft),
  ArrowR: icon(ArrowRight),
  ArrowU: icon(ArrowUp),
  Backspace: icon(Delete),
  Bag: icon(ShoppingBag),
  Ban: icon(Ban),
  Bell: icon(Bell),
  Bike: icon(Bike),
  BookOpen: icon(BookOpen),
  Box: icon(Package),
  Bricks: icon(BrickWall),
  Broom: icon(BrushCleaning),
  Building: icon(Building2),
  Cake: icon(CakeSlice),
  Calc: icon(Calculator),
  Calendar: icon(Calendar),
  Camera: icon(Camera),
  Card: icon(CreditCard),
  Cash: icon(Banknote),
  Chart: icon(ChartNoAxesColumn),
  Chat: icon(MessageCircle),
  Check: icon(Check),
  ChefHat: icon(ChefHat),
  Chevron: icon(ChevronRight),
  ChevronD: icon(ChevronDown),
  ChevronL: icon(ChevronLeft),
  ChevronU: icon(ChevronUp),
  Clock: icon(Clock),
  Cloud: icon(Cloud),
  CloudCheck: icon(CloudCheck),
  CloudOff: icon(CloudOff),
  Coffee: icon(Coffee),
  Coin: icon(Coins),
  Cookie: icon(Cookie),
  Copy: icon(Copy),
  Croissant: icon(Croissant),
  Crown: icon(Crown),
  CupSoda: icon(CupSoda),
  Door: icon(DoorOpen),
  Edit: icon(SquarePen),
  Eye: icon(Eye),
  EyeOff: icon(EyeOff),
  Fingerprint: icon(FingerprintPattern),
  Funnel: icon(Funnel),
  Gift: icon(Gift),
  Globe: icon(Globe),
  Grid: icon(LayoutGrid),
  HandOver: icon(HandPlatter),
  Help: icon(CircleQuestionMark),
  History: icon(History),
  Hold: icon(Pause),
  IceCream: icon(IceCreamCone),
  Inbox: icon(Inbox),
  Info: icon(Info),
  Keypad: icon(Grip),
  Language: icon(Languages),
  Layers: icon(Layers),
  Layout: icon(LayoutDashboard),
  Letters: icon(Type),
  Link: icon(Link),
  Lock: icon(Lock),
  LockOpen: icon(LockOpen),
  Logout: icon(LogOut),
  Mail: icon(Mail),
  Map: icon(MapDrawing),
  Merge: icon(Merge),
  Menu: icon(MenuIcon),
  Minus: icon(Minus),
  Monitor: icon(Monitor),
  More: icon(Ellipsis),
  Pencil: icon(Pencil),
  Percent: icon(Percent),
  Phone: icon(Phone),
  Pin: icon(MapPin),
  Plant: icon(Sprout),
  Plate: icon(Utensils),
  Plus: icon(Plus),
  Print: icon(Printer),
  Qr: icon(QrCode),
  Receipt: icon(ReceiptText),
  Refresh: icon(RefreshCw),
  RotateCcw: icon(RotateCcw),
  RotateCw: icon(RotateCw),
  Rows: icon(Rows2),
  Scale: icon(Scale),
  Scan: icon(ScanBarcode),
  Scissors: icon(Scissors),
  Search: icon(Search),
  Send: icon(Send),
  Settings: icon(Settings),
  Shield: icon(Shield),
  ShoppingCart: icon(ShoppingCart),
  Sigma: icon(Sigma),
  Smartphone: icon(Smartphone),
  Soup: icon(Soup),
  Sparkle: icon(Sparkle),
  Sparkles: icon(Sparkles),
  Split: icon(Split),
  Square: icon(Square),
  Stairs: icon(ChartNoAxesColumnIncreasing),
  Store: icon(Store),
  Swap: icon(ArrowLeftRight),
  Table: icon(Grid2x2),
  Tag: icon(Tag),
  Ticket: icon(TicketCheck),
  Torch: icon(Flashlight),
  Trash: icon(Trash2),
  Truck: icon(Truck),
  Upload: icon(Upload),
  User: icon(User),
  UserPlus: icon(UserPlus),
  Users: icon(Users),
  Wallet: icon(Wallet),
  Wifi: icon(Wifi),
  WifiOff: icon(WifiOff),
  Wrench: icon(Wrench),
  X: icon(X),
} satisfies Record<string, IconComponent>;

export type IconName = keyof typeof I;
