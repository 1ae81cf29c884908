/*
 * Shows the category form filled from an existing record, which makes it send a PUT for that id.
 * Keying the form by the id remounts it when another category arrives, so no typed values carry
 * over between records.
 */
import { CategoryForm, type ParentChoice } from '@/fieldservice/catalogue/CategoryForm'
import type { ServiceCategoryRecord } from '@/fieldservice/model/catalogue'

type CategoriaServicioEditProps = { categoria: ServiceCategoryRecord; categoriasPadre: ParentChoice[] }

export default function CategoriaServicioEdit({ categoria, categoriasPadre }: CategoriaServicioEditProps) {
  return (
    <CategoryForm
      key={categoria.id}
      title={`Editar ${categoria.nombre}`}
      cardTitle={`Editar Categoría: ${categoria.nombre}`}
      submitText="Actualizar Categoría"
      category={categoria}
      parents={categoriasPadre}
    />
  )
}
