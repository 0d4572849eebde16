/*
 * Gathers the sample parts into one tabbed page with a draggable button floating above them.
 * Titles and children are matched by position: seven parts come from the array and the lists
 * follow as the eighth, so a new tab needs its title and its part at the same place.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  CustomPressable,
  CustomTabs,
  Draggable,
  Header,
  IconButton,
  PageContainer,
  useAppSize,
  VirtualizedView,
} from '#/components';
import { toast_info } from '#/feedback/toast';
import { Basics } from './Basics';
import { Classroom } from './Classroom';
import { Content } from './Content';
import { Forms } from './Forms';
import { Icons } from './Icons';
import { Lists } from './Lists';
import { Overlays } from './Overlays';
import { Pictures } from './Pictures';

/**
 * Gives a part its scrolling and padding. The lists tab goes without it, since it scrolls and
 * refreshes by itself.
 */
const Page = ({ children }: { children: ReactNode }) => (
  <VirtualizedView onRefresh={() => toast_info('已刷新')} style={styles.page}>
    {children}
  </VirtualizedView>
);

/** Every control of the kit on one page, to look at and to try. */
export default function KitPage() {
  // Keeps the button inside the window: at 390 by 800 it starts at left 330 and top 660, and may
  // move from 20 to 330 across and from 50 to 720 down.
  const { width, height } = useAppSize();
  return (
    <PageContainer>
      <Header title="控件：标题很长的时候收成一行，点一下看全部">
        <IconButton icon="setting" label="设置" />
      </Header>
      <CustomTabs source={['基础', '内容', '表单', '图片', '弹层', '课堂', '图标', '列表']}>
        {[Basics, Content, Forms, Pictures, Overlays, Classroom, Icons].map((Part) => (
          <Page key={Part.name}>
            <Part />
          </Page>
        ))}
        <Lists />
      </CustomTabs>
      <Draggable left={width - 60} top={height - 140} minX={20} maxX={width - 60} minY={50} maxY={height - 80}>
        <CustomPressable style={styles.float} onPress={() => toast_info('点到了')} aria-label="助手">
          <AppIcon.discuss_board size={sizes.BigMoreIcon} color={colors.WHITE} />
        </CustomPressable>
      </Draggable>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  page: { padding: sizes.WarpRowDistance },
  float: { padding: 12, borderRadius: 24, backgroundColor: colors.BLUE },
});
