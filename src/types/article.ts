import type { PageFields } from './api'
import type { Flag } from './member'

/** An article as lists show it. */
export interface ArticleSummary {
  article_id: number
  article_title: string
  /** Image path; may be empty. */
  cover_img: string
  /** Empty for none. */
  category_name: string
  /** In seconds. */
  create_time: number
}

/** The shop may let counts begin above 0. Members see the sum of `read_num` and `initial_read_num`, and likewise for likes. */
export interface Article {
  article_title: string
  /** HTML. */
  article_content: string
  create_time: number
  is_show_release_time: Flag
  is_show_read_num: Flag
  read_num: number
  initial_read_num: number
  is_show_dianzan_num: Flag
  dianzan_num: number
  initial_dianzan_num: number
}

export interface ArticleEndpoints {
  '/api/article/page': { asked: PageFields, answer: { list: ArticleSummary[], count?: number } }
  /** The newest `num` articles, or exactly those whose ids `article_id_arr` holds, joined by commas. */
  '/api/article/lists': { asked: { num: number | string, article_id_arr?: string }, answer: ArticleSummary[] }
  '/api/article/info': { asked: { article_id: number }, answer: Article }
}
