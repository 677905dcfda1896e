export interface Region {
  id: number
  name: string
  /** 1 province, 2 city, 3 district. */
  level: 1 | 2 | 3
}
