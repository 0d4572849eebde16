/*
 * Lists the recommended resources as cards and opens one after a check. The request is the one
 * that also decides whether the portrait page shows its link to this list. Opening reads the
 * course and the role from the store at the time of the tap, so the cards need only the resource
 * itself.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, Header, Label, LinkTag, PageContainer, PagedList, Title, useQuery } from '#/components';
import { getFileIconByType } from '#/domain/files';
import type { RecommendedResource } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { withSpinner } from '#/feedback/toast';
import { checkOpenable, goToGroupFileDesc } from '#/flows/openResource';
import { useCourseId } from '#/parts/course/useCourseId';
import { currentScreen } from '#/session/navigation';
import { readState } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { getResourceRecommend } from './getResourceRecommend';

/** The resources of the current course that the platform recommends to the user. */
export default function CourseResRecomPage() {
  const group_id = useCourseId();
  // Everything but `data` goes to the list as its pager, which lets it show a failed load and
  // offer a retry.
  const { data, ...pager } = useQuery(getResourceRecommend, { group_id, role: readState(userRoleSelector) });
  return (
    <PageContainer>
      <Header title="推荐给我的学习资源" />
      <PagedList
        data={data}
        pager={pager}
        placeholder="暂无推荐数据"
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <RecommendedCard {...item} />}
      />
    </PageContainer>
  );
}

/**
 * The screen is taken before the wait, so that `isOnTop` refers to the one where the tap happened.
 * The check uses the user's own role and ends the opening if its result is falsy. The target page
 * receives `quote_id` under the name `paper_id`.
 */
async function open(resource: RecommendedResource) {
  const screen = currentScreen();
  const { course } = readState(({ home }) => home);
  if (!(await withSpinner(() => checkOpenable(resource, readState(userRoleSelector), course, screen.isOnTop)))) return;
  // With the role of a student, whatever the user's own role is.
  goToGroupFileDesc({ ...resource, paper_id: resource.quote_id }, STUDENT);
}

function RecommendedCard(resource: RecommendedResource) {
  // A resource without `knowledges` gets an empty list, so the mapping below still works; its
  // panel keeps the minimum height of 36.
  const { type, name, mimetype, knowledges = [] } = resource;
  const { icon, color } = getFileIconByType(type, name, mimetype);
  const Icon = AppIcon[icon];
  return (
    <View style={styles.card}>
      <View style={styles.line}>
        <Icon size={sizes.BigIcon} color={color} />
        <Label tinted text="推荐" />
        <Title title={name} numberOfLines={1} style={styles.name} />
        <LinkTag text="点击查看" onPress={() => void open(resource)} />
      </View>
      <View style={styles.panel}>
        {knowledges.map(({ id, title }) => (
          <Label key={id ?? title} text={title} />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12, padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  line: { ...baseStyles.row_vc, gap: 8 },
  name: { flex: 1 },
  panel: {
    ...baseStyles.row_vc,
    flexWrap: 'wrap',
    gap: 8,
    minHeight: 36,
    padding: 8,
    borderRadius: sizes.SmallRadius,
    backgroundColor: colors.LIGHTBLUE,
  },
});
