/*
 * Narrows a list of the user's own courses by school, then by stage and term, all on the device.
 * Schools are taken from the courses themselves, while the stages and terms are queried for the
 * chosen school. A choice is stored as one filter object, from which the rows are worked out at
 * each render, so reloaded courses are filtered at once.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { type Pager, ScrollSelectBar, useQuery } from '#/components';
import { type CourseFilter, filterGroups, schoolsOf } from '#/domain/courseList';
import type { Course } from '#/domain/records';
import { getDomainList, getTermList } from '#/flows/schools';
import { CourseListView } from './CourseListView';
import { enterCourse, showCourseMenu } from './courseMenu';

/**
 * The state is left out because the page chooses it and passes it in.
 */
type Filter = Omit<CourseFilter, 'state'>;
type FilteredCoursesProps = {
  courses: Course[];
  state: number;
  now: number;
  showFilter: boolean;
  /** also filters by the terms of the school */
  withTerms: boolean;
  pager: Pager;
};

/** Courses that the user teaches or studies, filtered by school, and then by its stages and terms. */
export function FilteredCourses({ courses, state, now, showFilter, withTerms, pager }: FilteredCoursesProps) {
  // The stored choice is not cleared when its school vanishes from the courses; it is only
  // ignored, and applies again if a reload brings the school back.
  const [filter, setFilter] = useState<Filter>({});
  const schools = schoolsOf(courses);
  // Without any course of the chosen school, all filters are reset.
  const { school, domain, term }: Filter = schools.includes(filter.school ?? '') ? filter : {};
  const schoolId = school && courses.find(({ school_name }) => school_name === school)?.school_id;
  // Without a school there is no query, hence no bar for stages or terms.
  const ofSchool = schoolId ? { schoolId } : undefined;
  const domains = useQuery(getDomainList, ofSchool);
  // Terms need both a chosen school and `withTerms`.
  const terms = useQuery(getTermList, withTerms ? ofSchool : undefined);
  // Choosing a school drops the stage and term, which belong to the former one; these two keep
  // each other. Hiding the bars leaves the filters in force. The list's key holds all three
  // choices, so a new choice starts a new list.
  return (
    <>
      {showFilter && (
        <View style={styles.bars}>
          {schools.length > 0 && (
            <FilterBar
              all="所有课程"
              names={schools}
              chosen={school}
              onSelect={(name) => setFilter({ school: name })}
            />
          )}
          {domains.data && (
            <FilterBar
              all="不限学段"
              names={domains.data.map(({ domainName }) => domainName)}
              chosen={domain}
              onSelect={(name) => setFilter({ school, term, domain: name })}
            />
          )}
          {terms.data && (
            <FilterBar
              all="不限学期"
              names={terms.data.map(({ termName }) => termName)}
              chosen={term}
              onSelect={(name) => setFilter({ school, domain, term: name })}
            />
          )}
          {domains.failed && <FilterBar all="学段加载失败，重新加载" names={[]} onSelect={domains.refresh} />}
          {terms.failed && <FilterBar all="学期加载失败，重新加载" names={[]} onSelect={terms.refresh} />}
        </View>
      )}
      <CourseListView
        key={[school, domain, term].join()}
        rows={filterGroups(courses, { state, school, domain, term }, now)}
        enterCourse={enterCourse}
        onLongPress={showCourseMenu}
        pager={pager}
      />
    </>
  );
}

type FilterBarProps = { all: string; names: string[]; chosen?: string; onSelect: (name?: string) => void };

/**
 * Entry 0 stands for no filter, so names are shifted by one. With names A and B, a chosen B
 * selects 1 + 1 = 2, and pressing entry 2 reports `names[1]`, B again. Pressing entry 0 reads
 * `names[-1]`, which is undefined and clears the filter. A chosen name that is absent gives -1 + 1
 * = 0. The bars for failed loads have entry 0 alone, which makes them a retry button.
 */
const FilterBar = ({ all, names, chosen, onSelect }: FilterBarProps) => (
  <ScrollSelectBar
    source={[all, ...names].map((title, key) => ({ key, title }))}
    selectedIndex={chosen ? names.indexOf(chosen) + 1 : 0}
    onSelect={({ key }) => onSelect(names[key - 1])}
    textWarpStyle={styles.cell}
    textStyle={styles.name}
    selectStyle={styles.chosen}
  />
);

const styles = StyleSheet.create({
  bars: { paddingHorizontal: sizes.WarpRowDistance, backgroundColor: colors.WHITE },
  cell: { paddingVertical: 10 },
  name: {
    paddingHorizontal: 12,
    borderRadius: 12,
    lineHeight: 24,
    overflow: 'hidden',
    color: colors.MIDDLEBLACK,
    backgroundColor: colors.BG,
  },
  chosen: { color: colors.BLUE, backgroundColor: colors.LIGHT4BLUE },
});
