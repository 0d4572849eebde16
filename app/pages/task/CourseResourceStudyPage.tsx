/*
 * Runs two queries for the same resource, one for the total time and one for the time of each
 * student. The total goes to the status bar, while the students are searched and sorted on the
 * device before they reach the list. Pulling the list down renews both.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, sizes } from '#/assets/theme';
import { CustomSelect, Desc, Header, PageContainer, PagedList, Row, SearchBar, useQuery } from '#/components';
import { transTimeHm } from '#/domain/dates';
import { findStudyTimes, LONGEST_FIRST, studySortings } from '#/domain/studyTimes';
import { HomeApi } from '#/net/api';
import type { Routes } from '#/session/routes';
import { StudyStatusBar } from './StudyStatusBar';

/** How long the students of a course have studied a resource. */
export default function CourseResourceStudyPage({ route }: NativeStackScreenProps<Routes, 'courseResourceStudy'>) {
  const { item } = route.params;
  // One argument object serves both queries, so the total and the rows are about the same
  // resource.
  const ofResource = { group_id: item.group_id ?? '', resource_id: item.id };
  const total = useQuery(HomeApi.queryResourceLearnTotal, ofResource);
  const { data: students = [], ...pager } = useQuery(HomeApi.queryResourceEveryStudy, ofResource);
  const [text, setText] = useState('');
  // The search text and the sorting are kept here and applied at each render; neither is sent to
  // the server.
  const [sorting, setSorting] = useState(LONGEST_FIRST);
  // The pager of the list knows only the query for the students. Without this wrapper a refresh
  // would leave the total above the list at its old value.
  const refresh = () => {
    total.refresh();
    pager.refresh();
  };
  // Until the total has loaded, the status bar gets undefined. Once it has, a missing duration
  // counts as 0, so "not known yet" and "nobody has studied" stay distinct.
  return (
    <PageContainer>
      <Header title="资源学习时长" />
      <View style={styles.head}>
        <StudyStatusBar item={item} studyLearn={total.data && (total.data.duration ?? 0)} />
        <Desc text="请注意：学习时长数据为次日更新" style={styles.note} />
        <View style={styles.filter}>
          <SearchBar placeholder="姓名|学号|班级" onChange={setText} style={styles.search} />
          <CustomSelect title="排序方式" width={160} data={studySortings} value={sorting} onValueChange={setSorting} />
        </View>
      </View>
      <PagedList
        inCard
        data={findStudyTimes(students, text, sorting)}
        filterKey={`${sorting} ${text}`}
        keyExtractor={({ user_id }) => user_id}
        renderItem={({ item: student }) => (
          <Row title={student.nickname ?? ''} mark={<Desc text={student.student_number} style={styles.right} />}>
            <Desc text={student.class_name} numberOfLines={1} />
            <Desc text={`学习时长：${transTimeHm(student.duration ?? 0, 'minutes')}`} style={styles.right} />
          </Row>
        )}
        pager={{ ...pager, refresh }}
      />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  head: { gap: 8, paddingHorizontal: sizes.WarpRowDistance },
  note: { textAlign: 'right' },
  filter: { ...baseStyles.row_vc, gap: 8 },
  search: { flex: 1 },
  right: { marginLeft: 'auto' },
});
