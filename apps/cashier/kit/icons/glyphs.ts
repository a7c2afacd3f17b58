import { __iconData as Database } from 'lucide-react-native/icons/database';
import { __iconData as Dot } from 'lucide-react-native/icons/dot';
import { __iconData as Flame } from 'lucide-react-native/icons/flame';
import { __iconData as IdCardLanyard } from 'lucide-react-native/icons/id-card-lanyard';
import { __iconData as List } from 'lucide-react-native/icons/list';
import { __iconData as Menu } from 'lucide-react-native/icons/menu';
import { __iconData as NotebookPen } from 'lucide-react-native/icons/notebook-pen';
import { __iconData as Plug } from 'lucide-react-native/icons/plug';
import { __iconData as Share2 } from 'lucide-react-native/icons/share-2';
import { __iconData as ShoppingBasket } from 'lucide-react-native/icons/shopping-basket';
import { __iconData as Timer } from 'lucide-react-native/icons/timer';
import { __iconData as TrendingUp } from 'lucide-react-native/icons/trending-up';
import { __iconData as Undo2 } from 'lucide-react-native/icons/undo-2';
import { __iconData as Zap } from 'lucide-react-native/icons/zap';
import { I, type IconComponent, icon } from './I';

/** The phone's glyphs; the names are those that its tabs and tables hold. */
const glyphs = {
  addMember: I.UserPlus,
  arrowR: I.ArrowR,
  back: I.ChevronL,
  backspace: I.Backspace,
  bag: I.Bag,
  ban: I.Ban,
  basket: icon(ShoppingBasket),
  bell: I.Bell,
  bolt: icon(Zap),
  book: I.BookOpen,
  box: I.Box,
  building: I.Building,
  calendar: I.Calendar,
  card: I.Card,
  cash: I.Cash,
  chart: I.Chart,
  check: I.Check,
  chevD: I.ChevronD,
  chevR: I.Chevron,
  clock: I.Clock,
  crown: I.Crown,
  database: icon(Database),
  dot: icon(Dot),
  edit: I.Edit,
  eye: I.Eye,
  eyeOff: I.EyeOff,
  fire: icon(Flame),
  gift: I.Gift,
  globe: I.Globe,
  grid: I.Grid,
  history: I.History,
  inbox: I.Inbox,
  info: I.Info,
  kasir: I.ShoppingCart,
  keypad: I.Keypad,
  lainnya: icon(Menu),
  layers: I.Layers,
  list: icon(List),
  lock: I.Lock,
  meja: I.Table,
  member: I.Users,
  minus: I.Minus,
  note: icon(NotebookPen),
  pause: I.Hold,
  pencil: I.Pencil,
  percent: I.Percent,
  pesanan: I.Send,
  petugas: icon(IdCardLanyard),
  phone: I.Phone,
  plug: icon(Plug),
  plus: I.Plus,
  printer: I.Print,
  qr: I.Qr,
  refresh: I.Refresh,
  refund: icon(Undo2),
  scale: I.Scale,
  scan: I.Scan,
  search: I.Search,
  settings: I.Settings,
  sewa: icon(Timer),
  share: icon(Share2),
  shield: I.Shield,
  split: I.Split,
  stok: I.Box,
  store: I.Store,
  swap: I.Swap,
  tag: I.Tag,
  transaksi: I.Receipt,
  trash: I.Trash,
  trendUp: icon(TrendingUp),
  truck: I.Truck,
  user: I.User,
  wallet: I.Wallet,
  wrench: I.Wrench,
  x: I.X,
} satisfies Record<string, IconComponent>;

export type GlyphName = keyof typeof glyphs;

/** An unknown name draws a dot: some names come from the server's tables. */
export const glyphFor = (name: string): IconComponent => glyphs[name as GlyphName] ?? glyphs.dot;
