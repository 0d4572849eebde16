/*
 * Shows a form for dividing a course into groups and dispatches an add action once the input
 * passes its checks. The field values live in one form state, and each render derives from them
 * the classes that take part and a schema object. That same object feeds the group size shown on
 * the page, the check before sending and the fields that are sent, so the three work from the same
 * input. The chosen type decides which rows are visible, while the values of hidden rows stay in
 * the form.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { colors, sizes } from '#/assets/theme';
import {
  BUTTON_TYPE,
  Button,
  CustomInput,
  Desc,
  Header,
  PageContainer,
  SelectRow,
  SettingItem,
  Switch,
  useChanges,
  useForm,
  useSubmit,
  useUnsaved,
} from '#/components';
import { inOneLine } from '#/domain/classes';
import { isEmpty } from '#/domain/json';
import { groupSize, groupsProblem, schemaFields } from '#/domain/newSchema';
import { STUDENT } from '#/domain/roles';
import { FREE, RANDOM, SCHEMA_TITLE, SCHEMA_TYPES } from '#/domain/subgroups';
import { truncate } from '#/domain/validate';
import { ensure, nameCheck } from '#/feedback/checks';
import { toast_fail } from '#/feedback/toast';
import { getOrLoadMembers } from '#/flows/course/people';
import { ChoiceRows } from '#/parts/choice/ChoiceRows';
import { MissingPeople } from '#/parts/course/MissingPeople';
import type { Routes } from '#/session/routes';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

const ALL_CLASSES = 1;
const SOME_CLASSES = 2;
const CLASS_CHOICES = [
  { label: '全部', value: ALL_CLASSES },
  { label: '部分班级', value: SOME_CLASSES },
];
const checkTitle = nameCheck(SCHEMA_TITLE);

/** Creates a grouping schema. */
export default function CourseSubgroupAddPage({ route }: NativeStackScreenProps<Routes, 'courseGroupAdd'>) {
  const { item } = route.params;
  const allClasses = useSelector(({ home }: RootState) => home.courseClassList);
  // The number is kept as the typed text, so an untouched field is an empty string and not 0. The
  // chosen ids also survive a switch back to all classes, where they are ignored.
  const [form, setField] = useForm({
    title: '',
    type: RANDOM,
    number: '',
    crossClass: true,
    range: ALL_CLASSES,
    chosen: [] as string[],
  });
  const { title, type, number, crossClass, range, chosen } = form;
  // The page counts as unsaved as soon as useChanges reports at least one changed field.
  useUnsaved(!isEmpty(useChanges(form).changes));
  const { busy, submit } = useSubmit();
  // With a single class there is nothing to choose.
  const classes =
    range === ALL_CLASSES || allClasses.length < 2
      ? allClasses
      : chosen.flatMap((id) => allClasses.find(({ class_id }) => class_id === id) ?? []);
  // Rebuilt on each render. With classes a and b, the range set to some classes and chosen ids b
  // and x, classes holds just b: the unknown x becomes an empty array, which flatMap drops. In a
  // course with fewer than two classes the chosen ids do not matter.
  const schema = { title, type, number, classes, crossClass };

  const create = () => {
    // The name is tested before submit, so a bad one starts no loading. The trim makes a name of
    // three spaces count as empty, yet the title goes into the schema as typed. For an empty name
    // checkTitle does not run, because the first failed test already ends the condition.
    if (!ensure(title.trim() !== '', '分组方案名称不能为空') || !checkTitle(title)) return;
    submit(async () => {
      // If the members failed to load when the course opened, it would seem to have no students.
      const people = type === FREE ? [] : await getOrLoadMembers(item.id);
      // An empty array is truthy, so a free grouping, which skips the loading, passes here and is
      // checked with 0 students. A falsy result means there is no member list to count, and
      // nothing is sent.
      if (!people) return;
      // Other roles do not count towards the groups: with 30 members of whom 2 are not students,
      // the check gets 28.
      const problem = groupsProblem(schema, people.filter(({ role }) => role === STUDENT).length);
      if (problem) return toast_fail(problem);
      // Awaited so that the promise handed to submit settles after the dispatch has finished, and
      // not while it is still under way.
      await dispatchAsync(HomeActions.addSubgroupSchema(schemaFields(schema, item)));
    });
  };

  return (
    <PageContainer busy={busy}>
      <Header title="分组方案">
        <Button text="确定" type={BUTTON_TYPE.YELLOW} size={SMALL} style={styles.submit} busy={busy} onPress={create} />
      </Header>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.page}>
        <MissingPeople group_id={item.id} />
        <View style={styles.card}>
          <SettingItem title="分组方案名称(必填)" isRequired arrow={false} style={styles.named}>
            <CustomInput
              placeholder="请输入"
              value={title}
              onChangeText={(text) => setField('title')(checkTitle(text) ? text : truncate(text, SCHEMA_TITLE.max))}
            />
          </SettingItem>
          <SelectRow
            name="分组类型"
            title="分组类型(必填)"
            isRequired
            data={SCHEMA_TYPES}
            value={type}
            onValueChange={setField('type')}
          />
          {type === RANDOM && allClasses.length > 1 && (
            <View style={styles.classes}>
              <SelectRow
                name="参与分组的班级"
                title={`参与分组的班级(${classes.length}/${allClasses.length})`}
                data={CLASS_CHOICES}
                value={range}
                onValueChange={setField('range')}
              />
              {range === SOME_CLASSES && (
                <ChoiceRows
                  items={allClasses.map(({ class_id, class_name }) => ({ id: class_id, name: inOneLine(class_name) }))}
                  chosen={chosen}
                  onChoose={setField('chosen')}
                />
              )}
              <SettingItem
                title="是否允许跨班"
                arrow={false}
                last
                extra={<Switch isChecked={crossClass} onValueChange={setField('crossClass')} />}
              />
            </View>
          )}
          {type !== FREE && (
            <SettingItem
              title="小组数量(必填)"
              isRequired
              arrow={false}
              last={type !== RANDOM}
              extra={
                <CustomInput
                  width={60}
                  textAlign="center"
                  keyboardType="number-pad"
                  value={number}
                  onChangeText={setField('number')}
                />
              }
            />
          )}
          {type === RANDOM && (
            <SettingItem title="每组人数" arrow={false} last extra={groupSize(schema)}>
              <Desc text="*此人数仅供参考，以实际分组人数为主" style={styles.note} />
            </SettingItem>
          )}
        </View>
      </ScrollView>
    </PageContainer>
  );
}

/**
 * The component above may use this constant because it reads it while rendering, after the whole
 * module has been evaluated.
 */
const SMALL = { height: 32, fontSize: sizes.TitleFont };
const styles = StyleSheet.create({
  submit: { paddingHorizontal: 12 },
  page: { padding: sizes.WarpRowDistance, gap: sizes.WarpRowDistance },
  card: { borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE, overflow: 'hidden' },
  named: { paddingBottom: sizes.WarpInRowDistance },
  classes: {
    margin: sizes.WarpInRowDistance,
    borderWidth: 1,
    borderRadius: sizes.MiddleRadius,
    borderColor: colors.MIDDLEYELLOW,
    backgroundColor: colors.LIGHTYELLOW,
    overflow: 'hidden',
  },
  note: { textAlign: 'right' },
});
