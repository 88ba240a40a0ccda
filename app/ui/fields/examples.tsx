/*
 * Shows the form fields in use, each under a name, in one object of the shape the gallery asks
 * for. Fields that take a value and report changes need something above them to keep it: holding
 * does so for entries with a single value, while entries with more state, or with a line that
 * echoes it, call useState themselves. A change goes through onChange into that state and comes
 * back as the field's new value. The state lives only as long as its entry is mounted.
 */
import { type ComponentType, useState } from 'react';
import type { Examples } from '#gallery/main.tsx';
import { findKeywords } from '#text/highlight.ts';
import { GroupHeader } from '../rows/group-header';
import { AmountField } from './amount-field';
import { CheckBox, Switch } from './check-box';
import { CollapsiblePanel } from './collapsible-panel';
import { FavouriteToggle } from './favourite-toggle';
import { FilterChips } from './filter-chips';
import { GrowingText } from './growing-text';
import { NumberField } from './number-field';
import { OtpField } from './otp-field';
import { PasswordField } from './password-field';
import { PickField } from './pick-field';
import { ResendCountdown } from './resend-countdown';
import { SearchField } from './search-field';
import { SearchableAppBar } from './searchable-app-bar';
import { SegmentedSwitch } from './segmented-switch';
import { StarRating, Stars } from './star-rating';
import { TextArea } from './text-area';
import { TextField } from './text-field';

/**
 * Has a line break, quotes, words to be marked and one very long word without spaces, so wrapping
 * and marks can be seen together.
 */
const long =
  'Hôm nay bé rất ngoang, ăn hết suất và ngủ đủ giấc.\nBé vẽ tranh chau chuốt, biết chia đồ chơi với bạn, chào cô khi đến lớp và chào bố mẹ khi ra về; buổi chiều bé còn kể chuyện "Bông hoa cúc trắng" cho cả lớp nghe. nghiêngnghiêngnghiêngnghiêngnghiêngnghiêngnghiêng.';

/** An example of a field that holds its value by itself. */
function holding<Value>(
  first: Value,
  Field: ComponentType<{ value: Value; onChange: (value: Value) => void }>,
) {
  // Called while the module loads, so each entry is one lasting component. Made during a render,
  // it would be a new type each time, and React would drop its state and the focus with it.
  return function Holding() {
    const [value, setValue] = useState(first);
    return <Field value={value} onChange={setValue} />;
  };
}

/**
 * The values are components, not elements: each entry gets its own state when it is mounted.
 */
export const examples: Examples['examples'] = {
  'Text field': holding('', (field) => (
    <TextField
      {...field}
      label="Tên đăng nhập"
      placeholder="Nhập số điện thoại, email"
      icon="ic_profile"
      required
    />
  )),
  'Text field with an error': holding('abc', (field) => (
    <TextField {...field} label="Tên đăng nhập" error="Mật khẩu không khớp" />
  )),
  'Text area': holding('', (field) => (
    <TextArea {...field} label="Ghi chú" placeholder="Mô tả số lượng suất ăn" maxLength={1000} />
  )),
  'Marked words': () => {
    // The marks are found again from this text at each render, so they follow the words as the
    // text is edited.
    const [text, setText] = useState(long);
    // Holds the tapped word with its range. The end is exclusive, as in slice: in the fixed text
    // further down, 3 to 9 covers the six letters of "ngoang".
    const [tapped, setTapped] = useState('');
    return (
      <>
        <TextArea
          label="Nhận xét"
          placeholder="Nhập nhận xét"
          maxLength={2500}
          value={text}
          onChange={setText}
          marks={findKeywords(text, ['ngoang', 'chau chuốt', 'nghiêngnghiêng'])}
          onMark={({ start, end }) => setTapped(`${text.slice(start, end)} (${start}–${end})`)}
        />
        <p>Đã chạm: {tapped}</p>
        <GrowingText
          value="Bé ngoang lắm"
          onChange={() => {}}
          aria-label="Đã sửa"
          marks={[{ start: 3, end: 9 }]}
          markLook="tint"
        />
      </>
    );
  },
  Password: holding('Abc', (field) => (
    <PasswordField {...field} placeholder="Tạo mật khẩu" showRules />
  )),
  Amount: holding('1.234.567', (field) => <AmountField {...field} label="Số tiền" />),
  Measured: () => {
    // Measures are kept as typed text, with a comma before the decimals, so an empty field is an
    // empty text and not 0.
    const [height, setHeight] = useState('100,5');
    const [weight, setWeight] = useState('');
    return (
      <div style={{ display: 'flex', flexWrap: 'wrap', gap: 12 }}>
        <NumberField label="Chiều cao" unit="cm" value={height} onChange={setHeight} warning />
        <NumberField label="Cân nặng" unit="kg" value={weight} onChange={setWeight} />
      </div>
    );
  },
  'Title that turns into a search': () => {
    // Undefined at first and again after going back, which is distinct from an empty search text.
    const [searched, setSearched] = useState<string>();
    return (
      <>
        <SearchableAppBar
          title="Chấm ăn bữa chính trưa của lớp Mầm non chất lượng cao"
          subtitle="Hôm nay, 30/12/2026"
          onBack={() => setSearched(undefined)}
          search={searched}
          onSearch={setSearched}
        />
        <p>Tìm: {searched}</p>
      </>
    );
  },
  'Opens a choice': () => (
    <PickField label="Ngày thu" value="30/12/2026" icon="ic_calendar_solid" onPick={() => {}} />
  ),
  Search: () => {
    // The search field is given no value; it only reports what is searched, and the line below it
    // shows what arrived.
    const [searched, setSearched] = useState('');
    return (
      <>
        <SearchField hint="Nhập tên, biệt danh học sinh" onSearch={setSearched} />
        <p>Tìm: {searched}</p>
      </>
    );
  },
  'One-time code': holding('12', (field) => <OtpField {...field} label="Mã xác thực" length={6} />),
  'Another code': () => {
    // Date.now is passed without a call, so React runs it for the first render only. A resend sets
    // a new time, which the first and the last countdown both read; the middle one has no time at
    // all.
    const [sentAt, setSentAt] = useState(Date.now);
    return (
      <>
        <ResendCountdown sentAt={sentAt} onResend={() => setSentAt(Date.now())} />
        <ResendCountdown sentAt={undefined} onResend={() => {}} />
        <ResendCountdown sentAt={sentAt} onResend={() => {}} expiry />
      </>
    );
  },
  'Tick box and switch': holding(true, ({ value, onChange }) => (
    <>
      <CheckBox checked={value} onChange={onChange}>
        Chọn tất cả
      </CheckBox>
      <Switch checked={value} onChange={onChange}>
        Không hỏi lại trên thiết bị này
      </Switch>
    </>
  )),
  'Segmented switch': holding('day', (field) => (
    <SegmentedSwitch
      {...field}
      label="Kiểu xem"
      options={[
        { value: 'day', label: 'Theo ngày' },
        { value: 'month', label: 'Theo tháng' },
      ]}
    />
  )),
  'Filter chips': holding('none', (field) => (
    <FilterChips
      {...field}
      label="Trạng thái"
      chips={[
        { value: 'none', label: 'Chưa điểm danh', count: 12, tone: 'waiting' },
        { value: 'present', label: 'Đi học', count: 140, tone: 'present', badge: 3 },
        { value: 'absent', label: 'Nghỉ', count: 0, tone: 'present' },
        { value: 'all', label: 'Tất cả', count: 152, tone: 'faint' },
      ]}
    />
  )),
  Stars: holding(3, (field) => (
    <>
      <StarRating {...field} count={5} />
      <Stars value={field.value} count={5} />
    </>
  )),
  Favourite: holding(false, (field) => <FavouriteToggle {...field} />),
  Panels: () => {
    // One number for all three panels, so at most one is open. Tapping 2 while 1 is open moves it
    // to 2; tapping 2 again sets 0, which matches no panel. The toggle sits in the header because
    // the body of a closed panel is inert.
    const [open, setOpen] = useState(1);
    return (
      <>
        {[1, 2, 3].map((panel) => (
          <CollapsiblePanel
            key={panel}
            open={open === panel}
            header={
              <GroupHeader
                title={`Kỳ thu ${panel}`}
                open={open === panel}
                onToggle={() => setOpen(open === panel ? 0 : panel)}
              />
            }
          >
            Học phí, tiền ăn, đồng phục
          </CollapsiblePanel>
        ))}
      </>
    );
  },
};
