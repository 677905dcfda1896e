// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { placeOnPage } from '@/testing/openPage'
import type { SplitGroupRow } from '@/types/splitting'
import OwnSplitGroup from './OwnSplitGroup.vue'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))
beforeEach(() => vi.mocked(redirectTo).mockClear())

type Case = [SplitGroupRow['g_status'], SplitGroupRow['is_look'], number, { way: string, group_id?: number, faces: number, mark: boolean }]
test.each<Case>([
  [0, 0, 3, { way: '组队中', faces: 3, mark: true }],
  [0, 0, 7, { way: '组队中', faces: 5, mark: true }],
  [1, 1, 3, { way: '去查看', faces: 3, mark: false }],
  [1, 1, 7, { way: '去查看', faces: 5, mark: true }],
  [2, 1, 2, { way: '去查看', group_id: 9, faces: 2, mark: false }],
  [2, 0, 2, { way: '重新组队', faces: 2, mark: false }],
])('a group in state %i, with is_look %i and %i members, shows %o', async (g_status, is_look, members, expected) => {
  const group = {
    id: 4, group_id: 9, name: '', image: '', divide_num: 8, money: '8.88', validity_type: 0, fixed_term: 0, end_time: 0, start_time: 0,
    g_status, is_look, group_member_list: Array.from({ length: members }, () => ({ headimg: '' })),
  }
  const { view } = placeOnPage(OwnSplitGroup, { props: { kind: 'hongbao', group } })
  const button = view.get('button')
  await button.trigger('click')
  expect({ way: button.text(), faces: view.findAll('.member-avatar').length, mark: view.find('.face-row i').exists() })
    .toEqual({ way: expected.way, faces: expected.faces, mark: expected.mark })
  expect(redirectTo).toHaveBeenCalledWith('/pages_tool/hongbao/index', { hongbao_id: 4, group_id: expected.group_id })
})
