/*
 * Lays out samples of the form controls: inputs, steppers, selects, ticks, filters, tabs and
 * setting rows. Most are controlled, which means that they take their value from the state at the
 * top and report changes to its setter. Several samples share one state on purpose, so a change in
 * one control shows at once in the others. Nothing is submitted or stored, and leaving the page
 * loses the values.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  BUTTON_TYPE,
  Button,
  CheckCircle,
  CheckCircleItem,
  ClassFilterBar,
  CustomInput,
  CustomSelect,
  CustomStepper,
  CustomTabs,
  CustomTextArea,
  Desc,
  EditBar,
  EditGrid,
  FormGrid,
  HEADER_TYPE,
  Header,
  InputNumber,
  NumberControlGrid,
  ScrollSelectBar,
  SearchBar,
  SelectRow,
  SettingItem,
  Switch,
  TABS_TYPE,
  Title,
} from '#/components';
import { Section, Wrap } from './Section';

/**
 * The index becomes the value, so the terms are 0, 1 and 2, and the selects with a fixed value of
 * 1 stand for 2026年秋. The first term is 0, which is falsy: test for undefined, not for truth, to
 * find out whether a term has been chosen.
 */
const TERMS = ['2026年春', '2026年秋', '2027年春'].map((label, value) => ({ label, value }));
/**
 * Here the key equals the position in the array. The bar is given a position as selectedIndex but
 * reports the whole item, and its key is stored as the next position: picking 未开始 stores 2, which
 * selects the third entry. Removing entries after the keys are assigned would break this match.
 */
const FILTERS = ['全部', '进行中', '未开始', '已结束', '已归档', '我创建的', '我加入的'].map((title, key) => ({
  key,
  title,
}));
/**
 * The field names are those the class filter bar is given its classes with, so they keep the
 * underscore form. Both names share a long beginning and differ near the end, which shows whether
 * a shortened name can still be told apart.
 */
const CLASSES = [
  { class_id: 'a', class_name: '计算机科学与技术2024级1班' },
  { class_id: 'b', class_name: '计算机科学与技术2024级2班' },
];

/**
 * Some samples have a fixed value and no handler, such as the second and third selects, and
 * therefore do not follow the others. The class section sets a height of 170 because it holds a
 * header and tabs, and a dark background for their light text.
 */
export function Forms() {
  // Shared by the round, square and right-hand ticks, the switches, the dark tab's tick and the
  // edit grid. Saving or cancelling in the grid sets it to false, which also clears the ticks and
  // turns the switches off.
  const [checked, setChecked] = useState(true);
  // Kept as a number, although InputNumber takes its value as text: 5 goes in as "5", and the
  // setter must get a number back. The steppers use the number directly. The limits of 1 and 999
  // belong to single inputs, not to this state, so the input without limits does not apply them.
  const [count, setCount] = useState(1);
  // Undefined until a term is picked. The first select and the select row share it, so a choice in
  // one appears in the other.
  const [term, setTerm] = useState<number>();
  // Starts at 0, the entry 全部, so one filter is selected from the beginning.
  const [filter, setFilter] = useState(0);
  // Shown in the section's own title, which makes it visible when the search bar reports a text.
  const [found, setFound] = useState('');
  return (
    <>
      <Section title="输入 CustomInput · CustomTextArea">
        <CustomInput placeholder="请输入课程名称" />
        <CustomInput size="lg" variant="underlined" defaultValue="高等数学" />
        <CustomInput type="password" defaultValue="Orvia2026" InputLeftElement={<AppIcon.lock size={20} />} />
        <CustomInput isDisabled defaultValue="不能修改" />
        <CustomTextArea placeholder="请输入课程描述" />
      </Section>
      <Section title={`搜索 SearchBar ${found}`}>
        <SearchBar placeholder="搜索课程" onChange={setFound} />
      </Section>
      <Section title="数字 InputNumber · CustomStepper · NumberControlGrid">
        <Wrap>
          <InputNumber value={String(count)} min={1} max={999} onChange={setCount} />
          <InputNumber value={String(count)} extra={<Desc text="分钟" />} onChange={setCount} />
        </Wrap>
        <Wrap>
          <CustomStepper count={count} onValueChange={setCount} style={{ width: 160 }} />
          <NumberControlGrid count={count} disabled style={{ width: 160 }} />
        </Wrap>
      </Section>
      <Section title="选择 CustomSelect · ClassFilterBar">
        <Wrap>
          <CustomSelect title="学期" data={TERMS} value={term} onValueChange={setTerm} />
          <CustomSelect data={TERMS} value={1} width={160} hideIcon />
          <CustomSelect disabled data={TERMS} value={1} />
        </Wrap>
        <ClassFilterBar courseClassList={CLASSES} />
      </Section>
      <Section title="勾选 CheckCircleItem · CheckCircle · Switch">
        <Wrap>
          <CheckCircleItem checked={checked} onPress={setChecked}>
            <Title title="圆的" />
          </CheckCircleItem>
          <CheckCircleItem checked={checked} onPress={setChecked} isCircle={false}>
            <Title title="方的" />
          </CheckCircleItem>
          <CheckCircleItem checked disabled>
            <Title title="不可用" />
          </CheckCircleItem>
          <CheckCircle />
          <Switch isChecked={checked} onValueChange={setChecked} aria-label="开关" />
        </Wrap>
        <CheckCircleItem checked={checked} onPress={setChecked} left={false}>
          <Title title="勾在右边" />
        </CheckCircleItem>
      </Section>
      <Section title="筛选 ScrollSelectBar">
        <ScrollSelectBar
          source={FILTERS}
          selectedIndex={filter}
          onSelect={({ key }) => setFilter(key)}
          showLine
          spaceDistance={20}
          selectStyle={{ color: colors.BLUE }}
          selectLineStyle={{ width: 20, backgroundColor: colors.BLUE }}
        />
      </Section>
      <Section title="课堂 HEADER_TYPE · TABS_TYPE" style={{ height: 170, backgroundColor: colors.DARK }}>
        <Header title="抢一抢" type={HEADER_TYPE.CLASS} />
        <CustomTabs source={['计时', '倒计时']} type={TABS_TYPE.DARK} showLine={false}>
          <CheckCircleItem checked={checked} onPress={setChecked} color={colors.WHITE} checkColor={colors.MIDDLEGREEN}>
            <Title title="显示时间" style={{ flex: 1, color: colors.WHITE }} />
          </CheckCircleItem>
          <Button text="开始" type={BUTTON_TYPE.CLASS} />
        </CustomTabs>
      </Section>
      <Section title="表单行 SettingItem · SelectRow" style={{ padding: 0, gap: 0, overflow: 'hidden' }}>
        <SettingItem title="开始时间" isRequired extra="2026-03-01" onPress={() => {}} />
        <SelectRow name="课程学期" data={TERMS} value={term} onValueChange={setTerm} />
        <SettingItem title="消息提醒" extra={<Switch isChecked={checked} onValueChange={setChecked} />} arrow={false} />
        <SettingItem
          title="答题时限"
          extra={<InputNumber value={String(count)} min={1} max={999} onChange={setCount} />}
          arrow={false}
        />
        <SettingItem title="不可用" isBold={false} disabled extra="已截止" />
        <SettingItem
          title="名字很长很长的一个设置项目也应该好好地显示出来"
          extra="右边的值也可以很长很长很长"
          icon={<AppIcon.setting size={sizes.BigIcon} color={colors.BLUE} />}
          onPress={() => {}}
          last
        >
          <Desc text="说明写在下面" />
        </SettingItem>
      </Section>
      <Section title="表单块 FormGrid · EditGrid · EditBar">
        <FormGrid title="讨论主题" isRequired extra={<Desc text="0/50" />}>
          <CustomInput placeholder="请输入讨论主题" />
        </FormGrid>
        <EditGrid isEdit={checked} onSava={() => setChecked(false)} onCancel={() => setChecked(false)}>
          <View style={{ padding: 12 }}>
            <Title title="改动以后才出现保存" />
          </View>
        </EditGrid>
        <EditBar />
      </Section>
    </>
  );
}
